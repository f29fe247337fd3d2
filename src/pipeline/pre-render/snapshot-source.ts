import { type PageDocument, renewSeed, repairPageDocument, type Screen } from "../../pagedata/api";
import { isFalse } from "../../shared/values/flags";
import { asRecord, asString, valueAt } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";
import { addPackage } from "./add-package";
import { applyPluginSettings, pluginSettings, type SnapshotConfig } from "./snapshot-config";
import { readSnapshot } from "./snapshot-store";

/**
 * The screen that a pre-loaded page shows until it is opened; undefined when no source has one. Rejects when a
 * request fails, and when the page must not be pre-rendered.
 */
export async function getSnapshot(context: AbilityContext, config: SnapshotConfig) {
  const screen = await findSnapshot(context, config);
  if (!screen) return undefined;
  filterModules(screen, config);
  Object.assign(screen, { isPrenderData: true, disableGetFellowScreen: true });
  for (const moduleData of Object.values(screen.data ?? {})) moduleData.isPrender = true;

  if (hasEnded(screen)) {
    console.error("curpage snap is expires");
    throw new Error("stopby-page-offline");
  }
  if (isFalse(pluginSettings(screen).enablePrender)) throw new Error("stopby-f2etech-plug-close");
  return screen;
}

async function findSnapshot(context: AbilityContext, config: SnapshotConfig) {
  /** What has just been fetched says how the page wants it now. */
  function accept(document: PageDocument | undefined) {
    if (document) applyPluginSettings(config, document);
    return document && repairPageDocument(document);
  }

  if (config.useSrtvRequest) {
    const params = config.useSrtvSSRHtml ? {} : { extParam: '{"parallel_ssr":false}' };
    const requested = accept(
      await context.getJumbrelDataFromAbilityPageData?.({ disablePrefetch: true }, params),
    );
    if (requested) return requested;
  }
  const saved = readSnapshot(config);
  if (saved) renewSeed(saved);
  if (saved || !config.useCDNCache) return saved;
  const fallback = accept(await context.getBottomDataFromAbilityPageData?.());
  delete fallback?.html;
  return fallback;
}

/** Some modules must not show old data: they are dropped, or a placeholder stands in. */
function filterModules(screen: Screen, { blackMods, placeholderMods }: SnapshotConfig) {
  screen.modules = screen.modules.filter(({ name = "" }) => !blackMods.includes(name));
  if (!placeholderMods) return;
  const { name, fullName, version } = placeholderMods;
  let isAnyReplaced = false;
  for (const module of screen.modules) {
    module.ignoreExp = true;
    const entry = valueAt(placeholderMods, String(module.uuid));
    if (!entry) continue;
    Object.assign(module, { name, fullName, version });
    screen.data = { ...screen.data, [String(module.uuid)]: asRecord(valueAt(entry, "data")) };
    isAnyReplaced = true;
  }
  if (isAnyReplaced) addPackage(String(fullName), version);
}

function hasEnded({ pageInfo }: PageDocument) {
  if (!pageInfo) return true;
  // The page builder writes its times in its own zone.
  const endTime = `${asString(pageInfo.$act?.endTime).replace(" ", "T")}+08:00`;
  const endsAt = Number(pageInfo.offlineTime) || (pageInfo.$act?.endTime ? Date.parse(endTime) : Number.NaN);
  return endsAt < Date.now();
}
