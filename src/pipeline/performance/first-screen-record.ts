import type { AbilityContext, Store } from "../engine/ability-context";

declare global {
  interface Window {
    /** The server streams the page's markup in two parts. */
    __ssrFlow?: unknown;
    /** Timing marks of the shell, in epoch milliseconds: the document's start, and that of its embedded data. */
    docStartTime?: number;
    beforeInitData?: number;
  }
}

/** The hooks of the first pass that are timed. */
export const timedHooks = [
  "pageDataBeforeFirstScreen",
  "pageDataAfGetFirstScreenDataBfStore",
  "pageDataAfterFirstScreen",
  "beforeModuleLoader",
  "afterModuleLoader",
  "afterModuleRender",
] as const;

/** Epoch milliseconds, by hook. */
export type Stamps = Partial<Record<(typeof timedHooks)[number], number>> & { navigationStartTime: number };

/** The timing record's fields, in the order in which they are sent. */
export type TimingRecord = Record<string, string | number>;

/** Corrects the record before it is sent. */
export type TimingFormatter = (record: TimingRecord, stamps: Stamps) => void;

/** How the record spells a value that couldn't be measured. */
export const unknownValue = -1;
/** Anything longer means that the device slept, or its clock was set. */
const maxBaseScriptsMs = 20_000;

/** The hooks' stamps as they fire; the first firing of each counts. */
export function takeStamps({ hook }: AbilityContext) {
  const stamps: Stamps = { navigationStartTime: window.performance?.timing?.navigationStart ?? unknownValue };
  for (const name of timedHooks)
    hook(name, ({ time }) => (stamps[name] = time || Date.now()), { once: true });
  return stamps;
}

export const flag = (value: unknown) => (value ? 1 : 0);
export const span = (from?: number, to?: number) =>
  from === undefined || to === undefined ? unknownValue : to - from;

/** Where the time until the first screen went. */
export function timingFields(
  stamps: Stamps,
  isPrefetch: boolean,
  store: Store,
  isEarlier?: boolean,
): TimingRecord {
  const { navigationStartTime: start, pageDataBeforeFirstScreen: dataStart } = stamps;
  const { responseStart, responseEnd } = performance.timing;
  const { t0 = (isEarlier ? responseEnd : responseStart) - start, t1 = unknownValue } =
    window.browzo?.window?.performance ?? {};
  const baseScriptsMs = span(window.beforeBasejsTime, window.beforeStartTime);
  const firstScreenMs = span(start, stamps.afterModuleRender);
  return {
    t0,
    t1,
    ...(!isEarlier && { hl: responseEnd - start }),
    bt: baseScriptsMs > maxBaseScriptsMs ? unknownValue : baseScriptsMs,
    et: span(window.beforeStartTime, dataStart),
    init: span(start, dataStart),
    data: span(dataStart, stamps.pageDataAfterFirstScreen),
    pt: isPrefetch ? span(dataStart, stamps.pageDataAfGetFirstScreenDataBfStore) : unknownValue,
    render: span(stamps.beforeModuleLoader, stamps.afterModuleRender),
    mt: span(stamps.beforeModuleLoader, stamps.afterModuleLoader),
    dm: navigator.deviceMemory ?? unknownValue,
    fstime: firstScreenMs,
    vtime: firstScreenMs,
    es: flag(window.__supportsES6),
    isz: flag(window.__isZcache),
    dl: store.get("env.deviceLevel") || "unknown",
    ...(isEarlier ? earlierServerRenderFields : serverRenderFields)(stamps, store),
  };
}

/** A page that the server has rendered is visible (`vtime`) before its modules run. */
function serverRenderFields(stamps: Stamps, store: Store): TimingRecord {
  const start = stamps.navigationStartTime;
  const isDocSsr = store.get("ssr.isDocSsr");
  const isDataSsr = store.get("ssr.isDataSsr");
  const fields: TimingRecord = { isPSsr: flag(!isDocSsr && isDataSsr), isDSsr: flag(isDocSsr) };
  if (isDocSsr) Object.assign(fields, { vtime: span(start, window.beforeBasejsTime) }, connectionFields());
  else if (isDataSsr) fields.vtime = span(start, stamps.pageDataAfGetFirstScreenDataBfStore);
  if (window.__ssrFlow) fields.vtime = span(start, window.beforeDynamicSSRTime);
  return fields;
}

/** In the earlier build, markup that came with the data goes first. */
function earlierServerRenderFields(stamps: Stamps, store: Store): TimingRecord {
  const start = stamps.navigationStartTime;
  if (store.get("ssr.isDataSsr")) {
    return { isPSsr: 1, isDSsr: 0, vtime: span(start, stamps.pageDataAfGetFirstScreenDataBfStore) };
  }
  const isDocSsr = store.get("ssr.isDocSsr");
  const visibleAt = isDocSsr && window.beforeBasejsTime;
  return { isPSsr: 0, isDSsr: flag(isDocSsr), ...(visibleAt && { vtime: visibleAt - start }) };
}

const isNavigationEntry = (entry: PerformanceEntry): entry is PerformanceNavigationTiming =>
  entry.entryType === "navigation";

function connectionFields(): TimingRecord {
  const entry = performance.getEntriesByType?.("navigation").find(isNavigationEntry);
  const timing = entry?.responseEnd ? entry : performance.timing;
  const { domainLookupStart, domainLookupEnd, connectStart, connectEnd, secureConnectionStart } = timing;
  if (!connectStart || !domainLookupStart) return {};
  const rounded = (from: number, to: number) => Math.max(unknownValue, Math.round(to - from));
  return {
    dns: rounded(domainLookupStart, domainLookupEnd),
    tcp: rounded(connectStart, connectEnd),
    ssl: secureConnectionStart > 0 ? rounded(secureConnectionStart, connectEnd) : 0,
  };
}
