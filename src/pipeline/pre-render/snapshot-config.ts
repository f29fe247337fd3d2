import type { Flag, PageDocument } from "../../pagedata/api";
import { localStore } from "../../shared/storage";
import { commaList, isTrue } from "../../shared/values/flags";
import { isObject, type UnknownRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";

export interface SnapshotOptions {
  /** Holds the ids of the pages that the app may pre-load. */
  ids?: string;
  /** The snapshot is requested from the service first; with `useSrtvSSRHtml`, its markup too. */
  useSrtvRequest?: Flag;
  useSrtvSSRHtml?: Flag;
  /** The fallback document serves when there is no other. Default: true. */
  useCDNCache?: Flag;
  /** Where local storage holds the snapshot. */
  cacheKey?: string;
  /** Ids of the pages that may be saved; without it, all. */
  snapPageIds?: string;
  /** Storage keys that go before each save, joined by ",". */
  clearKeys?: string;
  /** Names of the modules that no snapshot holds. */
  blackMods?: string[];
}

/** What pages say of their own pre-rendering stays in storage, for the next pre-load. */
export const settingKeys = {
  lifetimeMinutes: "ark_prender_cacheduration",
  blackMods: "ark_prender_hydrateblack",
  placeholders: "ark_prender_placeholder",
};

/** `name`, `fullName` and `version` of a placeholder module, and an entry for each module id that it replaces. */
function readPlaceholders(json: unknown): UnknownRecord | undefined {
  const map = parseJson(json);
  return isObject(map) ? map : undefined;
}

/** The page's id in its URL, undecoded. */
export const rawPid = () => /[?&]zvh_pid=([^&]*)/.exec(location.search)?.[1] ?? "";

export const snapshotConfig = (options: SnapshotOptions) => ({
  ...options,
  useSrtvRequest: isTrue(options.useSrtvRequest),
  useSrtvSSRHtml: isTrue(options.useSrtvSSRHtml),
  useCDNCache: isTrue(options.useCDNCache ?? true),
  cacheKey: options.cacheKey || "ark_page_data",
  blackMods: [...(options.blackMods ?? []), ...commaList(localStore.get(settingKeys.blackMods))],
  placeholderMods: readPlaceholders(localStore.get(settingKeys.placeholders)),
  pid: rawPid(),
});

export type SnapshotConfig = ReturnType<typeof snapshotConfig>;

export const pluginSettings = ({ pageInfo }: PageDocument) =>
  pageInfo?.plugins?.["mosaiko-plugin-f2etech"]?.data ?? {};

export function applyPluginSettings(config: SnapshotConfig, screen: PageDocument) {
  const { prenderBlackMods, prenderSnapHolder } = pluginSettings(screen);
  config.blackMods.push(...commaList(prenderBlackMods));
  config.placeholderMods = readPlaceholders(prenderSnapHolder) ?? config.placeholderMods;
}

export function storePluginSettings(screen: PageDocument) {
  const { prenderDuration, prenderBlackMods, prenderSnapHolder } = pluginSettings(screen);
  const store = (key: string, value: unknown) =>
    localStore.set(key, String(value), (error) => console.error("[pr]save-storage", error));
  if (Number(prenderDuration) > 0) store(settingKeys.lifetimeMinutes, prenderDuration);
  if (prenderBlackMods) store(settingKeys.blackMods, prenderBlackMods);
  if (prenderSnapHolder) store(settingKeys.placeholders, prenderSnapHolder);
}
