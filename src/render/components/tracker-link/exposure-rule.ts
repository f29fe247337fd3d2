import { callLogger } from "../../../platform/logger";

const registeredLogkeys = new Set<string>();

/** Has the page logger report every element that carries the logkey, once it is in view. One rule a logkey. */
export function registerExposureRule(
  logkey: string,
  tag: "a" | "div",
  dataNames: string[],
  method: string | undefined,
) {
  if (registeredLogkeys.has(logkey)) return;
  registeredLogkeys.add(logkey);
  const rule = {
    logkey,
    cssSelector: `${tag}[exp-type="auto"][logkey=${JSON.stringify(logkey)}]`,
    props: ["gokey", "gmkey", ...dataNames],
    ...(method && { method }),
  };
  callLogger("appendMetaInfo", "statora-auto-exp", [rule]);
}
