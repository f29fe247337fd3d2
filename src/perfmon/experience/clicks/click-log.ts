import { attempt } from "../../../shared/guarded";
import { xpath } from "../../../shared/reporting/element-paths";
import { passiveCapture, watchTouches } from "../../../shared/reporting/user-actions";
import { parseQuery } from "../../../shared/urls/query";
import type { ExperienceSdk } from "../core/contract";
import { detectControl } from "./detect-control";
import { loggedText } from "./element-text";
import { findText } from "./find-text";
import { findBlock, readMarking } from "./markings";
import { createFlash } from "./overlay";

const maxTapDistancePx = 10;
const maxTapMs = 1000;

const clickEntry = (feature: string, text: string, element: Element) => ({
  feature,
  text,
  xpath: xpath(element),
  selector: "",
  logtype: "CLK",
});

/** Logs an "autolog" entry for each control that the visitor clicks or taps, and one for the block around it. */
export function watchClicks(sdk: ExperienceSdk) {
  const isDebug = parseQuery(location.search).autolog === "debug";
  const flashControl = createFlash("rgba(255,80,0,.4)");
  const flashBlock = createFlash("rgba(0,110,255,.25)");

  function logClick(clicked: Element) {
    const control = detectControl(clicked);
    if (!control.kind) return;
    const { text, target } = control.text ? control : findText(control);
    const own = clickEntry(control.kind, loggedText(text), target);
    // The entry's own fields come first, and win.
    const entry = { ...own, ...readMarking(target), ...own };
    sdk.log("autolog", entry);
    if (isDebug) {
      console.log(entry);
      flashControl(target);
    }
    const block = findBlock(target);
    if (!block) return;
    sdk.log("autolog", clickEntry("block-click", block.text, block.element));
    if (isDebug) flashBlock(block.element);
  }

  const onClick = ({ target }: Event) => {
    if (target instanceof Element && target !== document.documentElement) attempt(() => logClick(target));
  };
  if (window.ontouchstart === undefined) document.addEventListener("mousedown", onClick, passiveCapture);
  else {
    watchTouches(({ dx, dy, durationMs, isSingle }, event) => {
      if (isSingle && Math.hypot(dx, dy) < maxTapDistancePx && durationMs < maxTapMs) onClick(event);
    });
  }
}
