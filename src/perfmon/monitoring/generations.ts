import olderRelease from "release:obsly-reporter";
import currentRelease from "release:vigilo";
import { API, BKPG, HARLOG, INPD, JSERR, LONGTASK, PERF, PVUV, RESERR } from "./log-record";

/** What sets the two reporters apart on the wire and in storage. */
export interface Generation {
  version: string;
  /** The names under which collectors store categories, and sampling rules refer to them. */
  types: Record<number, string>;
  visitorCookie: string;
  /** Begins the names of the globals that keep image requests alive. */
  imagePrefix: string;
  /** The page's own fields: `c…` are cut, `bl…` are long and renamed. */
  customFields: RegExp;
  longFields: RegExp;
  customFieldText(value: unknown): string | undefined;
  /** Under which sampling rates are cached for the next pages. */
  ratesCacheKey(bid: unknown): string;
  /** Tries storage out before it trusts the cache. */
  probesStorage: boolean;
  /** Reads rates for single categories. */
  hasCategoryRates: boolean;
  /** A type's rate of 0 drops all its records, instead of counting as no rate. */
  heedsZeroRate: boolean;
}

const commonTypes = () => ({
  [JSERR]: "jserr",
  [API]: "api",
  [PERF]: "jsfsperf",
  [RESERR]: "resloadfail",
  [PVUV]: "flow",
  [BKPG]: "bkpg",
});

export const currentGeneration: Generation = /* @__PURE__ */ (() => ({
  version: currentRelease,
  types: { ...commonTypes(), [LONGTASK]: "longtask", [INPD]: "inputdelay" },
  visitorCookie: "__vigilo_wid",
  imagePrefix: "vigiloimgreporter_",
  customFields: /^c([1-9]|10)$/,
  longFields: /^bl([1-9]|1[0-5])$/,
  customFieldText: JSON.stringify,
  ratesCacheKey: (bid: unknown) => `vigiloreporter:dynamicConf:${bid}`,
  probesStorage: true,
  hasCategoryRates: true,
  heedsZeroRate: false,
}))();

export const olderGeneration: Generation = /* @__PURE__ */ (() => ({
  version: olderRelease,
  types: { ...commonTypes(), [HARLOG]: "harlog" },
  visitorCookie: "__obslyreporterwid_",
  imagePrefix: "obslyimgreporter_",
  customFields: /^c[1-5]$/,
  longFields: /^bl([1-9]|10)$/,
  customFieldText: String,
  ratesCacheKey: () => "obslyreporter:dynamicConf",
  probesStorage: false,
  hasCategoryRates: false,
  heedsZeroRate: true,
}))();

export const typeOf = (category: unknown, { types }: Generation) => types[Number(category)] ?? "jssdkidx";
