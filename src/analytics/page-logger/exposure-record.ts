/*
 * Turns the exposure of an element into an "EXP" record. The gokey is put together from the
 * element's attributes, its position and what the page's own function adds. It is then recorded at
 * once or collected with others of the same rule until the package is full or the visitor leaves.
 */
import { whenLeaving } from "../../shared/page-ready";
import { decodeSafely } from "../../shared/query";
import { encodeText } from "../../shared/text-encoding";
import type { ExposureRule } from "./exposure-rules";
import { getParam } from "./link-position";
import { quietly } from "./logger";
import { getMetaInfo } from "./meta-info";
import { record } from "./record";

const packages = new Map<ExposureRule, string[]>();

export function recordExposure(rule: ExposureRule, element: Element) {
  const gokey = exposureText(rule, element);
  if (gokey === undefined) return;
  const size = Number(rule.pkgSize) || 1;
  if (size <= 1) {
    record(rule.logkey, "EXP", gokey, rule.method);
    return;
  }
  // Sent packages stay in the map as empty lists, so it is empty only before the first packaged
  // exposure and the handler is registered once.
  if (!packages.size) whenLeaving(() => packages.forEach(sendPackage));
  const texts = [...(packages.get(rule) ?? []), gokey];
  packages.set(rule, texts);
  if (texts.length >= size) sendPackage(texts, rule);
}

function sendPackage(texts: string[], rule: ExposureRule) {
  if (!texts.length) return;
  packages.set(rule, []);
  record(rule.logkey, "EXP", `expdata=${encodeText(JSON.stringify(texts))}`, rule.method);
}

/** The gokey of an element's exposure; nothing when the page's own function drops the exposure. */
function exposureText({ props = [], eltype, selector }: ExposureRule, element: Element) {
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
  const ownText = getMetaInfo("statora-auto-exp-userfn");
  if (typeof ownText === "function") {
    // If the function throws, this empty string remains and the exposure is kept; a function that
    // returns nothing overwrites it with undefined, which drops the exposure.
    let added: unknown = "";
    quietly(() => {
      added = ownText(element, selector);
    });
    if (added === undefined || added === null || added === false) return undefined;
    if (added) parts.push(String(added));
  }
  return parts.join("&");
}
