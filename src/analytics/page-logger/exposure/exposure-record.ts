import { whenLeaving } from "../../../shared/departure";
import { decodeSafely } from "../../../shared/urls/query";
import { encodeText } from "../../../shared/values/text-encoding";
import { quietly } from "../../common/quietly";
import { getMetaInfo } from "../core/meta-info";
import { record } from "../logs/record";
import { getParam } from "../position/link-position";
import type { ExposureRule } from "./exposure-rules";

/** The gokeys that wait for their rule's batch to fill up. */
const batches = new Map<ExposureRule, string[]>();

export function recordExposure(rule: ExposureRule, element: Element) {
  const gokey = exposureGokey(rule, element);
  if (gokey === undefined) return;
  if (rule.pkgSize <= 1) {
    record(rule.logkey, "EXP", gokey, rule.method);
    return;
  }
  if (!batches.size) whenLeaving(() => batches.forEach(sendBatch));
  const batch = [...(batches.get(rule) ?? []), gokey];
  batches.set(rule, batch);
  if (batch.length >= rule.pkgSize) sendBatch(batch, rule);
}

function sendBatch(batch: string[], rule: ExposureRule) {
  if (!batch.length) return;
  batches.set(rule, []);
  record(rule.logkey, "EXP", `expdata=${encodeText(JSON.stringify(batch))}`, rule.method);
}

/** Undefined when the page's own function drops the exposure. */
function exposureGokey({ props, eltype, selector }: ExposureRule, element: Element) {
  const parts: string[] = [];
  for (const name of props) {
    const value = element.getAttribute(name);
    // The attribute gokey holds pairs; the other values may or may not be encoded.
    if (value) parts.push(name === "gokey" ? value : `${name}=${encodeText(decodeSafely(value))}`);
  }
  if (eltype === "spmc" && !/(^|&)spm=/.test(parts.join("&"))) {
    const { a, b, c } = getParam(element);
    parts.push(`spm=${a}.${b}.${element.getAttribute("data-spm") || c}.0`);
  }
  const pageFunction = getMetaInfo("statora-auto-exp-userfn");
  if (typeof pageFunction === "function") {
    // A function that throws adds nothing, but drops nothing either.
    const added: unknown = quietly(() => pageFunction(element, selector) ?? false);
    if (added === false) return undefined;
    if (added) parts.push(String(added));
  }
  return parts.join("&");
}
