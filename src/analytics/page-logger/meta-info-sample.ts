/*
 * Sends a random sample of pages' truthy settings as one record, with a flag on the shared object
 * that prevents a second.
 */
import { state, tallyx } from "./logger";
import { record } from "./record";

/** One page in 99 tells which settings pages use. */
export function sampleMetaInfo() {
  if (tallyx.hasSendMIC || Math.floor(Math.random() * 99) !== 1) return;
  tallyx.hasSendMIC = true;
  const text = Object.entries(state.meta_info)
    .filter(([, value]) => value)
    .map(([key, value]) => `&${key}=${/string|number/.test(typeof value) ? value : "settled"}`)
    .join("");
  record("/m.i.c", "OTHER", text, "POST");
}
