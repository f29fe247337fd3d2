/*
 * Shows the hotline as a telephone link, or nothing when number and text are both the string
 * "false".
 */
import { h } from "../../../platform/components";
import type { HotlineArea } from "./built-in-navigation";

export function HotlineLink({ hotLine, hotLineText }: HotlineArea) {
  if (hotLine === "false" && hotLineText === "false") return null;
  return (
    <a className="recruit-nav-hotline" href={`tel:${hotLine}`}>
      {hotLineText}&nbsp;:&nbsp;&nbsp;<b>{hotLine}</b>
    </a>
  );
}
