import type { Store } from "../engine/ability-context";
import { page } from "./page-facts";

/** Hooks of the first pass whose time counts. */
export const timedHooks = [
  "pageDataBeforeFirstScreen",
  "pageDataAfGetFirstScreenDataBfStore",
  "pageDataAfterFirstScreen",
  "beforeModuleLoader",
  "afterModuleLoader",
  "afterModuleRender",
] as const;

/** When each moment came, in milliseconds since 1970. */
export type Stamps = Record<(typeof timedHooks)[number] | "navigationStartTime", number>;

/** The timing record's fields, in the order in which they are sent. */
export type TimingRecord = Record<string, string | number>;

const flag = (value: unknown) => (value ? 1 : 0);

/** Where the time until the first screen went. */
export function timingFields(stamps: Stamps, isPrefetch: boolean, store: Store): TimingRecord {
  const start = stamps.navigationStartTime;
  const { responseStart, responseEnd } = performance.timing;
  const { t0 = responseStart - start, t1 = -1 } = page.browzo?.window?.performance ?? {};
  const baseScripts = page.beforeStartTime - page.beforeBasejsTime;
  const firstScreen = stamps.afterModuleRender - start;
  return {
    t0,
    t1,
    hl: responseEnd - start,
    bt: baseScripts > 20000 ? -1 : baseScripts,
    et: stamps.pageDataBeforeFirstScreen - page.beforeStartTime,
    init: stamps.pageDataBeforeFirstScreen - start,
    data: stamps.pageDataAfterFirstScreen - stamps.pageDataBeforeFirstScreen,
    pt: isPrefetch ? stamps.pageDataAfGetFirstScreenDataBfStore - stamps.pageDataBeforeFirstScreen : -1,
    render: stamps.afterModuleRender - stamps.beforeModuleLoader,
    mt: stamps.afterModuleLoader - stamps.beforeModuleLoader,
    dm: (navigator as { deviceMemory?: number }).deviceMemory ?? -1,
    fstime: firstScreen,
    vtime: firstScreen,
    es: flag(page.__supportsES6),
    isz: flag(page.__isZcache),
    dl: store.get("env.deviceLevel") || "unknown",
    ...serverRenderFields(stamps, store),
  };
}

/** A page that the server has rendered is seen earlier than its modules run. */
function serverRenderFields(stamps: Stamps, store: Store): TimingRecord {
  const start = stamps.navigationStartTime;
  const isDocSsr = store.get("ssr.isDocSsr");
  const isDataSsr = store.get("ssr.isDataSsr");
  const fields: TimingRecord = { isPSsr: flag(!isDocSsr && isDataSsr), isDSsr: flag(isDocSsr) };
  if (isDocSsr) Object.assign(fields, { vtime: page.beforeBasejsTime - start }, connectionFields());
  else if (isDataSsr) fields.vtime = stamps.pageDataAfGetFirstScreenDataBfStore - start;
  if (page.__ssrFlow) fields.vtime = page.beforeDynamicSSRTime - start;
  return fields;
}

function connectionFields(): TimingRecord {
  const [entry] = performance.getEntriesByType?.("navigation") ?? [];
  const timing = (entry as PerformanceNavigationTiming)?.responseEnd
    ? (entry as PerformanceNavigationTiming)
    : performance.timing;
  const { domainLookupStart, domainLookupEnd, connectStart, connectEnd, secureConnectionStart } = timing;
  if (!connectStart || !domainLookupStart) return {};
  const span = (from: number, to: number) => Math.max(-1, Math.round(to - from));
  return {
    dns: span(domainLookupStart, domainLookupEnd),
    tcp: span(connectStart, connectEnd),
    ssl: secureConnectionStart > 0 ? span(secureConnectionStart, connectEnd) : 0,
  };
}
