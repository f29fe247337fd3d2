/*
 * Renders the campaign's rules as a titled, ordered list in a footer, in one row positioned at the
 * bottom.
 */
import { h } from "../../../src/platform/components";
import { singleRow } from "../parts";
import type { ModuleProps } from "../parts/module-props";
import "./festival-rules.css";

/**
 * A line's text is its key, so no two may be the same.
 */
export default function FestivalRules({ data: { rules } }: ModuleProps<"@orvq/pmod-festival-rules">) {
  return (
    <footer className="rules">
      <h2>{rules.title}</h2>
      <ol>
        {rules.lines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ol>
    </footer>
  );
}
FestivalRules.modulePosition = "bottom";
FestivalRules.getModuleRows = singleRow;
FestivalRules.getModuleRowHeight = 300;
