import type { TrackerRecord } from "../../platform/contracts/error-tracker";
import { globalScope } from "../../shared/runtime";
import { asArray, asRecord, type UnknownRecord } from "../../shared/values/objects";
import { decodeQuery, encodeQuery, withoutQuery } from "./query-codec";

export const hasDocument = () => !!globalScope.document;
export const userAgent = () => globalScope.navigator?.userAgent ?? "";

/** Sets those of the defaults that the target lacks. */
export function fillMissing<Target extends UnknownRecord>(target: Target, defaults: UnknownRecord = {}) {
  const fields: UnknownRecord = target;
  for (const name of Object.keys(defaults)) if (fields[name] === undefined) fields[name] = defaults[name];
  return target;
}

/** Adds where the record comes from. The caller's own values stay, except for the browser and the referrer. */
export function addPageContext(record: TrackerRecord, ignoredQueries: string[]) {
  const cleanQuery = (url: string) => encodeQuery(decodeQuery(url), ignoredQueries);
  const logger = asRecord(window.tallyx);
  const [spmA, spmB] = asArray(logger.spmAb ?? logger.spm_ab);
  fillMissing(record, {
    page: withoutQuery(location.href),
    query: cleanQuery(location.search),
    hash: location.hash,
    title: document.title,
    spm_a: spmA ?? "",
    spm_b: spmB ?? "",
    scr: `${screen.width}x${screen.height}`,
  });
  const { referrer } = document;
  const referrerQuery = referrer.split("?").length === 2 ? cleanQuery(referrer) : "";
  record.raw_ua = userAgent();
  record.referrer = withoutQuery(referrer) + (referrerQuery && `?${referrerQuery}`);
}

/** Calls back with `x,y` of each press; x counts from the middle of the page, as layouts are centred. */
export function watchPointer(onPress: (position: string) => void) {
  const listener = ({ pageX, pageY, clientX, clientY }: MouseEvent) => {
    const { documentElement: root, body } = document;
    if (!root || !body) return;
    const x = Math.round(pageX || clientX + body.scrollLeft + root.scrollLeft);
    const y = Math.round(pageY || clientY + body.scrollTop + root.scrollTop);
    onPress(`${x - Math.max(root.clientWidth, root.offsetWidth, root.scrollWidth) / 2},${y}`);
  };
  document.addEventListener("mousedown", listener);
}
