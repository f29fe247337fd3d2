import { attempt } from "../../../shared/guarded";
import { asArray, asRecord, asString } from "../../../shared/values/objects";
import { parseIfJson } from "../core/meta-info";
import { logToConsole } from "../core/state";

/** Which elements are logged when they come into view, and what their records hold. */
export interface ExposureRule {
  logkey: string;
  /** Pages give it as `cssSelector`, or as `tag` and the attribute condition `filter`. */
  selector: string;
  /** The attributes whose values form the record's gokey. */
  props: string[];
  method: string;
  /** "spmc": the element is a block of the page. */
  eltype: string;
  /** How many exposures share one record. */
  pkgSize: number;
  /** A descendant whose visibility counts in place of the element's. */
  positionSelector: string;
}

const knownRules = new Set<string>();

/** The usable rules of a setting (an array, its JSON, or a single rule) that have not come up before. */
export function newRules(setting: unknown): ExposureRule[] {
  const value = parseIfJson(setting);
  return (Array.isArray(value) ? value : [value]).map(readRule).filter(({ logkey, selector }) => {
    const key = `${logkey} ${selector}`;
    if (!logkey || knownRules.has(key) || !isSelector(selector)) return false;
    knownRules.add(key);
    return true;
  });
}

function readRule(value: unknown): ExposureRule {
  const rule = asRecord(value);
  return {
    logkey: asString(rule.logkey),
    selector: String(rule.cssSelector ?? `${rule.tag ?? "div"}[${rule.filter}]`),
    props: asArray(rule.props).map(String),
    method: asString(rule.method),
    eltype: asString(rule.eltype),
    pkgSize: Number(rule.pkgSize) || 1,
    positionSelector: asString(rule.positionSelector),
  };
}

function isSelector(selector: string) {
  const isValid = attempt(() => document.createDocumentFragment().querySelector(selector)) !== undefined;
  if (!isValid) logToConsole(`exposure rule without a usable selector: ${selector}`);
  return isValid;
}
