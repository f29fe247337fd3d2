// The module `@orvq/grey-publish`: gives a script's new version to a share of visitors.
import { attempt } from "../../shared/guarded";
import { insertScript } from "../../shared/network/insert-script";
import { localStore } from "../../shared/storage";
import { randomInt } from "../../shared/values/random-ids";
import { fullRatio, type VersionType } from "./release";

/** Under each type stands the URL of that version, and under `<type>Size` the number of files in it. */
export interface ReleaseOptions extends Record<VersionType, string>, Record<`${VersionType}Size`, number> {
  /** The storage key of the visitor's place in the line for new versions. */
  LS_KEY_CLUSTER: string;
  /** Begins the storage keys of this release. */
  LS_KEY: string;
  /** Begins those of all releases. */
  LS_PREFIX: string;
  /** Nothing that was stored about the release counts. */
  isDebug: boolean;
  isLoadDevVersion: boolean;
  /** How many visitors in ten thousand get the grey version. */
  ratio?: number;
  /** For the page's content security policy. */
  nonce?: string;
  /** Comes before a version is loaded, which waits for `done`. */
  before?(choice: { type: VersionType }, done: (url?: string) => void): void;
  after?(): void;
}

function addScript(url: string, onload?: () => void, onerror?: () => void, nonce?: string) {
  insertScript(url, { onload, onerror, nonce: nonce || undefined });
}

function load(options: ReleaseOptions) {
  const { isDebug, isLoadDevVersion, ratio = 0, nonce, before, after } = options;
  const failureKey = `${options.LS_KEY}failed`;
  attempt(() => forgetOtherReleases(options));

  function loadVersion(type: VersionType) {
    // A visitor whom the new version doesn't reach gets the stable one, now and for the rest of the release.
    const fallBack = () => {
      if (type === "grey") localStore.set(failureKey, "1");
      if (type !== "stable") loadVersion("stable");
    };
    const start = (url = options[type]) => addScript(url, after, fallBack, nonce);
    if (before) before({ type }, start);
    else start();
  }

  const hasFailed = !isDebug && !!localStore.get(failureKey);
  const getsGrey = placeInLine(options.LS_KEY_CLUSTER) < ratio && !hasFailed;
  loadVersion(isLoadDevVersion ? "dev" : getsGrey ? "grey" : "stable");
}

/** Drawn once, so that nobody goes back to the stable version while the share grows. */
function placeInLine(key: string) {
  const stored = localStore.get(key) ?? "";
  if (/^\d{1,4}$/.test(stored)) return Number(stored);
  const place = randomInt(0, fullRatio - 1);
  // A visitor who can't be recognised again comes last.
  return localStore.set(key, String(place)) ? place : fullRatio - 1;
}

function forgetOtherReleases({ LS_KEY, LS_PREFIX }: ReleaseOptions) {
  for (const key of Object.keys(localStorage)) {
    if (key.startsWith(LS_PREFIX) && !key.startsWith(LS_KEY)) localStore.remove(key);
  }
}

export const grey = { load };
export const util = { addScript };
