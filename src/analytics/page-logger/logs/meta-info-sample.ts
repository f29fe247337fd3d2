/*
 * Sends the truthy settings of some pages, about one in 99, as one record.
 */
import { state, tallyx } from "../core/state";
import { record } from "./record";

const pagesPerSample = 99;

/** A sample of pages reports which settings are in use. */
export function sampleMetaInfo() {
  if (tallyx.hasSendMIC || Math.floor(Math.random() * pagesPerSample) !== 1) return;
  tallyx.hasSendMIC = true;
  // An object or true becomes "settled"; 0 and empty text are left out.
  const gokey = Object.entries(state.meta_info)
    .filter(([, value]) => value)
    .map(([key, value]) => `&${key}=${/string|number/.test(typeof value) ? value : "settled"}`)
    .join("");
  record("/m.i.c", "OTHER", gokey, "POST");
}
