import { attempt } from "../../shared/guarded";
import { ageMs, localStore } from "../../shared/storage";
import { asArray, asRecord, asString, isObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { compareVersions } from "../../shared/values/versions";
import { configUrl } from "./collector-urls";
import type { Generation } from "./generations";

const cacheTtlMs = 30 * 60_000;
const requestTimeoutMs = 3000;
const probeKey = "__obslytestingls__";

/** Sampling rates by "<type>@<category>", by type, and for "all"; `expireAt` is when they go stale. */
type Rates = Record<string, unknown>;

/** Asked at each request for the rates: a page may change its reporter's options. */
export interface SamplingSource {
  endpoint(): string;
  bid(): unknown;
  print(message: string): void;
}

/**
 * The sampling rates that a collector hands out, fetched again every half hour. When the collector can't be
 * reached, or responds with nonsense, all records pass.
 */
export function createRemoteSampling(generation: Generation, { endpoint, bid, print }: SamplingSource) {
  let rates: Rates = {};
  let syncedAt = 0;
  let isFetching = false;

  const applyRates = (next: Rates) => {
    isFetching = false;
    rates = next;
    print("jconfig come back");
  };

  const sync = () => {
    syncedAt = Date.now();
    isFetching = true;
    const canCache = !generation.probesStorage || isStorageWritable();
    const key = generation.ratesCacheKey(bid());
    const cached = canCache && readCache(key);
    if (cached) applyRates(cached);
    else {
      fetchText(configUrl(endpoint(), bid(), generation.version), (response) => {
        const fresh = parseRates(response, generation);
        if (fresh && canCache) localStore.set(key, JSON.stringify(fresh));
        applyRates(fresh ?? {});
      });
    }
  };

  return {
    sync,
    /** The rate for a record; undefined when the collector sets none. */
    rateFor(type: string, category: unknown) {
      if (isFresh(rates)) return rates[`${type}@${category}`] ?? rates[type] ?? rates.all;
      if (!isFetching && Date.now() - syncedAt >= cacheTtlMs) {
        print("syncing dynamic config");
        sync();
      }
      return undefined;
    },
  };
}

const isFresh = ({ expireAt }: Rates) => ageMs(Number(expireAt) - cacheTtlMs) < cacheTtlMs;

/** Calls back with "" on any failure, also on a page without a working XMLHttpRequest. */
function fetchText(url: string, onDone: (response: string) => void) {
  attempt(
    () => {
      const request = new XMLHttpRequest();
      request.open("GET", url);
      request.timeout = requestTimeoutMs;
      request.onloadend = () => onDone(request.status === 200 ? request.responseText : "");
      request.send();
    },
    () => onDone(""),
  );
}

/** The rates of the first rule set that is for this version; undefined when the response can't be used. */
function parseRates(response: string, generation: Generation): Rates | undefined {
  const { version, hasCategoryRates, heedsZeroRate } = generation;
  const { code, config } = asRecord(parseJson(response));
  const ruleSets = config ?? [];
  if (code !== 0 || !Array.isArray(ruleSets) || !ruleSets.every(isObject)) return undefined;
  const ruleSet = ruleSets.find(({ sdkver }) => isInRange(version, asArray(sdkver)));
  const rates: Rates = { expireAt: Date.now() + cacheTtlMs, all: asRecord(ruleSet?.common).sampleRate };
  for (const { type, sampleRate, category_rate } of asArray(ruleSet?.config).map(asRecord)) {
    if (!type) continue;
    for (const [category, rate] of Object.entries(asRecord(hasCategoryRates && category_rate)))
      rates[`${type}@${category}`] = rate;
    if (sampleRate || (heedsZeroRate && sampleRate !== undefined)) rates[String(type)] = sampleRate;
  }
  return rates;
}

/** A range is one version, or a minimum and a maximum, either of which may be left open. */
function isInRange(version: string, range: unknown[]) {
  if (!range.length) return true;
  if (range.length === 1) return range[0] === version;
  const [min, max] = range.map(firstThreeParts);
  return (
    range.length === 2 &&
    (!min || compareVersions(version, min) >= 0) &&
    (!max || compareVersions(version, max) <= 0)
  );
}

const firstThreeParts = (version: unknown) => asString(version).split(".", 3).join(".");

function isStorageWritable() {
  const isWritable = localStore.set(probeKey, probeKey);
  localStore.remove(probeKey);
  return isWritable;
}

function readCache(key: string) {
  const cached = asRecord(parseJson(localStore.get(key)));
  if (isFresh(cached)) return cached;
  localStore.remove(key);
  return undefined;
}
