import { compareVersions } from "../../shared/versions";

const lifetime = 1_800_000;
const patience = 3000;
const probe = "__obslytestingls__";

/** Sampling rates by "<type>@<category>", by type, and for "all". */
type Rates = Record<string, unknown> & { expireAt?: number };

export interface SamplingSource {
  version: string;
  address(): string;
  /** Under which the rates are kept for the next pages. */
  cacheKey(): string;
  print(text: string): void;
}

/**
 * The sampling rates that a collector hands out, fetched anew every half hour. A collector that can't be
 * reached, or answers nonsense, asks for nothing: all records pass.
 */
export function followRemoteSampling({ version, address, cacheKey, print }: SamplingSource) {
  let rates: Rates = {};
  let startedAt = 0;
  let isFetching = false;

  const take = (given: Rates) => {
    isFetching = false;
    rates = given;
    print("jconfig come back");
  };

  const sync = () => {
    startedAt = Date.now();
    isFetching = true;
    const storage = findStorage();
    const key = cacheKey();
    const kept = storage && readKept(storage, key);
    if (kept) take(kept);
    else {
      request(address(), (answer) => {
        const fresh = readAnswer(answer, version);
        if (fresh && storage) keep(storage, key, fresh);
        take(fresh ?? {});
      });
    }
  };

  return {
    sync,
    /** The rate for a record; nothing when the collector doesn't mind. */
    rateFor(type: string, category: number) {
      if (rates.expireAt! > Date.now()) return rates[`${type}@${category}`] ?? rates[type] ?? rates.all;
      if (!isFetching && Date.now() - startedAt >= lifetime) {
        print("syncing dynamic config");
        sync();
      }
      return undefined;
    },
  };
}

function request(address: string, answered: (text: string) => void) {
  try {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    request.timeout = patience;
    request.onloadend = () => answered(request.status === 200 ? request.responseText : "");
    request.send();
  } catch {
    // a page without a working XMLHttpRequest
    answered("");
  }
}

/** Nothing when the answer can't be used. */
function readAnswer(text: string, version: string): Rates | undefined {
  try {
    const { code, config } = JSON.parse(text);
    if (code !== 0) return undefined;
    const rates: Rates = { expireAt: Date.now() + lifetime };
    for (const { sdkver, common, config: items } of config ?? []) {
      if (!isMeant(version, sdkver)) continue;
      rates.all = common?.sampleRate;
      for (const { type, sampleRate, category_rate } of items ?? []) {
        if (!type) continue;
        for (const category of Object.keys(category_rate ?? {})) {
          rates[`${type}@${category}`] = category_rate[category];
        }
        if (sampleRate) rates[type] = sampleRate;
      }
      break;
    }
    return rates;
  } catch {
    return undefined;
  }
}

/** Rules name one version, or the first and the last one that they are for; either may be left open. */
function isMeant(version: string, range?: string[]) {
  if (!range?.length) return true;
  const [least, most] = range;
  if (range.length === 1) return least === version;
  return (
    range.length === 2 &&
    (!least || compareVersions(version, release(least)) >= 0) &&
    (!most || compareVersions(version, release(most)) <= 0)
  );
}

/** What follows the third number of a version is of no account. */
const release = (version: string) => String(version).split(".").slice(0, 3).join(".");

function findStorage() {
  try {
    localStorage.setItem(probe, probe);
    localStorage.removeItem(probe);
    return localStorage;
  } catch {
    return undefined;
  }
}

function readKept(storage: Storage, key: string): Rates | undefined {
  try {
    const kept = JSON.parse(storage.getItem(key)!);
    if (kept.expireAt > Date.now()) return kept;
  } catch {
    // nothing there, or nothing that can be read
  }
  storage.removeItem(key);
  return undefined;
}

function keep(storage: Storage, key: string, rates: Rates) {
  try {
    storage.setItem(key, JSON.stringify(rates));
  } catch {
    // the storage is full
  }
}
