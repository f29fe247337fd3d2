import { say } from "./logger";
import { parsed } from "./meta-info";

/** Which elements count when they come into view, and what their record holds. */
export interface ExposureRule {
  logkey: string;
  /** Elements are named by tag and attribute condition, or by a selector. */
  tag?: string;
  filter?: string;
  cssSelector?: string;
  /** Attributes whose values form the record's gokey. */
  props?: string[];
  method?: string;
  /** "spmc": the element is a block of the page. */
  eltype?: string;
  /** So many exposures go in one record. */
  pkgSize?: number | string;
  /** The element inside whose visibility counts. */
  positionSelector?: string;
  selector: string;
}

const known = new Set<string>();

/** The rules of a setting, a list or its JSON text, that have not come up before. */
export function newRules(value: unknown): ExposureRule[] {
  const rules: ExposureRule[] = [];
  for (const rule of ([] as (ExposureRule | undefined)[]).concat(parsed(value) as ExposureRule)) {
    if (!rule?.logkey) continue;
    const selector = rule.cssSelector ?? `${rule.tag ?? "div"}[${rule.filter}]`;
    const key = `${rule.logkey} ${selector}`;
    if (known.has(key) || !isSelector(selector)) continue;
    known.add(key);
    rules.push({ ...rule, selector });
  }
  return rules;
}

function isSelector(text: string) {
  try {
    document.createDocumentFragment().querySelector(text);
    return true;
  } catch {
    say(`exposure rule without a usable selector: ${text}`);
    return false;
  }
}
