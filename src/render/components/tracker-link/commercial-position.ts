// A paid link carries a suffix in its position (the "d" part of its SPM code).
import { attempt } from "../../../shared/guarded";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";

const logMapPrefix = "gvlqLogMap=";
const resetDebounceMs = 300;

/** The suffix for a gokey; undefined when the link is no paid one. */
function commercialSuffix(gokey: string) {
  const pairs = attempt(() => decodeURIComponent(gokey).split("&"));
  const pair = pairs?.find((each) => each.startsWith(logMapPrefix));
  const log = asRecord(parseJson(pair?.slice(logMapPrefix.length)));
  if (log.x_foyerix_ad !== 1) return;
  return ["_commercial", log.x_foyerix_source, log.x_foyerix_subsource].filter(Boolean).join("___");
}

/** Adds the suffix to a paid link's position, once the page logger can work that out. */
export function markIfCommercial(gokey: string, element: Element, setPosition: (position: string) => void) {
  const suffix = commercialSuffix(gokey);
  if (!suffix) return;
  const mark = () => {
    if (!window.g_SPM?.getParam) return;
    const position = `${window.g_SPM.getParam(element).d ?? ""}`;
    const isExplicit = position.startsWith("d");
    setPosition((isExplicit ? "" : "d") + position + suffix);
    if (!isExplicit) scheduleReset(element.closest("[mod-name]") ?? document.body);
  };
  // The link works without it.
  requestAnimationFrame(() => attempt(mark));
}

const modulesToReset = new Set<Element>();
let resetTimer: number | undefined;

/** The logger numbers the links without an explicit position, and this one has just dropped out of them. */
function scheduleReset(module: Element) {
  modulesToReset.add(module);
  clearTimeout(resetTimer);
  resetTimer = window.setTimeout(() => {
    const modules = Array.from(modulesToReset);
    modulesToReset.clear();
    for (const each of modules) window.g_SPM?.resetModule?.(each);
  }, resetDebounceMs);
}
