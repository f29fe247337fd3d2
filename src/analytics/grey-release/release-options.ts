/*
 * Turns the chosen build into the options with which grey.load picks and loads a version. Each
 * version becomes one combined URL, plugins included. In debug mode that URL holds the core file
 * alone: the before hook loads the front plugins ahead of it, and the after hook loads the others
 * once the logger is ready.
 */
import type { PageLogger } from "../../platform/contracts/logger";
import { attempt } from "../../shared/guarded";
import { valueAt } from "../../shared/values/objects";
import { type ReleaseOptions, util } from "./grey-publish";
import {
  type BuildChoice,
  coreFile,
  frontPlugins,
  loaderVersion,
  plugins,
  ratioAt,
  releaseStamp,
  versionsOf,
} from "./release";

/**
 * Stored keys that begin with this are removed when another release runs. The visitor's place in
 * line is kept under "STATORA_LS_KEY", outside this prefix, and so outlives a release.
 */
const storagePrefix = "STATORA_S_CORE";
const readyCheckMs = 100;
const maxReadyChecks = 100;

/** The logger's folder on the CDN. Offline packages of apps have schemes of their own, which the CDN doesn't speak. */
export const baseUrl = (cdn: string) =>
  `${location.protocol.startsWith("http") ? location.protocol : "https:"}${cdn}/orvqlog`;

/** In debug mode each file is a script of its own, so that a developer finds it. */
export function releaseOptions(
  tallyx: Partial<PageLogger>,
  choice: BuildChoice,
  cdn: string,
  nonce: string,
): ReleaseOptions {
  const base = baseUrl(cdn);
  const isDebug = !!tallyx.statoraDebug;
  const versions = versionsOf(choice.build);
  // Follows the type being loaded: if grey fails and stable takes over, before runs again, and the
  // later plugins match the new version.
  let version = versions.stable;

  function comboOf(version: string) {
    const core = coreFile(version, choice.build);
    const composed = attempt(() => {
      const files = isDebug ? [core] : [...frontPlugins(version, choice), core, ...plugins(version, choice)];
      return { url: `${base}/??${files.join()}?v=${releaseStamp}`, size: files.length };
    });
    return composed ?? { url: `${base}/??${core}`, size: 1 };
  }

  // A file that fails also hands over to the next one, so it can't hold up the rest or onDone.
  function loadInTurn([file, ...rest]: string[], onDone?: () => void) {
    if (!file) return onDone?.();
    const next = () => loadInTurn(rest, onDone);
    util.addScript(`${base}/${file}`, next, next, nonce);
  }

  // Looks every 100 ms and at most 100 times, so it gives up after about ten seconds.
  function loadPluginsWhenReady(checksLeft = maxReadyChecks) {
    setTimeout(() => {
      if (valueAt(window.tallyx, "_$", "status") === "complete") loadInTurn(plugins(version, choice));
      else if (checksLeft > 1) loadPluginsWhenReady(checksLeft - 1);
    }, readyCheckMs);
  }

  const dev = comboOf(versions.dev);
  const stable = comboOf(versions.stable);
  const grey = comboOf(versions.grey);
  return {
    LS_KEY_CLUSTER: "STATORA_LS_KEY",
    LS_KEY: `${storagePrefix}_${loaderVersion}_${releaseStamp}_`,
    LS_PREFIX: storagePrefix,
    isDebug,
    isLoadDevVersion: false,
    dev: dev.url,
    devSize: dev.size,
    stable: stable.url,
    stableSize: stable.size,
    grey: grey.url,
    greySize: grey.size,
    ratio: ratioAt(new Date()),
    nonce,
    before({ type }, done) {
      version = tallyx.lver = versions[type];
      loadInTurn(isDebug ? frontPlugins(version, choice) : [], () => done?.(comboOf(version).url));
    },
    ...(isDebug && { after: () => loadPluginsWhenReady() }),
  };
}
