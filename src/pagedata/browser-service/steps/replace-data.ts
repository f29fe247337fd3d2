/*
 * Turns data source settings that are stored as JSON strings into tags that the later steps can
 * find and request. For each module it first restores the module's own tag, then the tags under
 * its single keys, and last treats two special modules, which take values from the link or from
 * their settings. Ids of recommendations already seen are shared by the whole run, so the order of
 * the modules decides which one gets the tag.
 */
import { attempt } from "../../../shared/guarded";
import { similarGoodsAppIds } from "../../../shared/settings/page-data";
import { isTrue } from "../../../shared/values/flags";
import { asArray, asRecord, isObject, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { type ModuleInfo, moduleKey } from "../../page-document";
import type { DataTag } from "../../slots/data-tag";
import { processDataParam } from "../templates";
import type { Context, Draft } from "../types";

const recommendationModule = "@orvq/pmod-mosaiko-sjjsd";
const shopModule = "@orvq/pmod-mosaiko-act-shop4-348x348";
const defaultRecommendationCount = 4;

/** The two slots that recommend goods like those that a link names. */
export const lampRecommendation: DataTag = {
  __data_source: "srtv-lamp",
  __data_url: "gatx.lumeria.jumbrel.core.service.route.SrtvLampService",
  __data_param: { appId: similarGoodsAppIds.lamp },
};

export const utcpRecommendation: DataTag = {
  __data_source: "utcp",
  __data_url: "gatx.vendaro.utcp.service.RecommendService.recommend2.ak.common",
  __data_param: { appId: similarGoodsAppIds.utcp },
  __app_code: "ak",
  __biz_code: "common",
};

/** Makes tags of what the page builder has stored as JSON, and of what two modules need from the link. */
export function replaceData(recommendation: DataTag, draft: Draft, context: Context) {
  draft.fri.processedRnvqId ??= [];
  if (draft.device === "pc") return;
  // Starts with the ids that came back from earlier screens. They are compared as strings, so 77
  // and "77" are the same recommendation.
  const rnvqIds = new Set(asArray(draft.fri.processedRnvqId).map(String));
  for (const module of draft.modules) {
    const id = moduleKey(module);
    const moduleData = asRecord(valueAt(draft.data, id));
    restoreModuleTag(moduleData, rnvqIds, context);
    // This runs over the restored `dataSourceParam` too. A value without a JSON string in its
    // first entry stays as it is.
    for (const [key, value] of Object.entries(moduleData)) {
      moduleData[key] = parseTags(valueAt(value, 0, "jumbrelDataSourceParam"), context) ?? value;
    }
    if (module.fullName === recommendationModule) {
      // Without an item in the link there is no tag, and the stored data stays. Otherwise the tag
      // replaces all of the module's data, including what was restored above.
      const tag = recommendationTag(recommendation, module, draft, context);
      if (tag) draft.data[id] = { data: [tag] };
    }
    if (module.fullName === shopModule) personalizeShop(moduleData);
  }
}

/** A recommendation is requested for the first module that names it. */
function restoreModuleTag(moduleData: UnknownRecord, rnvqIds: Set<string>, context: Context) {
  const tags = parseTags(valueAt(moduleData, "data", 0, "dataSourceParam"), context);
  const rnvqId = valueAt(tags, 0, "__data_param", "rnvqId");
  // If two modules name the recommendation 77, only the first gets `dataSourceParam`. Tags without
  // an `rnvqId` are never held back.
  if (!tags || (rnvqId && rnvqIds.has(String(rnvqId)))) return;
  moduleData.dataSourceParam = tags;
  if (rnvqId) rnvqIds.add(String(rnvqId));
}

function parseTags(json: unknown, context: Context) {
  if (typeof json !== "string" || !json) return undefined;
  const tags: unknown = attempt(() => JSON.parse(json), console.error);
  const params = asRecord(valueAt(tags, 0, "__data_param"));
  // Only the first tag's parameters are processed; further tags in the list stay as they were
  // parsed.
  for (const [name, value] of Object.entries(params)) params[name] = processDataParam(value, context);
  return tags;
}

function recommendationTag(slot: DataTag, module: ModuleInfo, { pageInfo }: Draft, { query }: Context) {
  const itemIds = query.itemIds || query.item_id;
  if (!itemIds || isTrue(pageInfo.customConfig?.disableHacksjjsd)) return undefined;
  const count = valueAt(module.config, "col") || defaultRecommendationCount;
  // The slot is a constant that all requests share, so its parameters are copied. Writing into
  // them would carry one visitor's items over to the next.
  const params: UnknownRecord = { ...slot.__data_param };
  // Sets one value under each of the names given. An empty value is skipped, so it can't overwrite
  // a parameter of the slot.
  const add = (value: unknown, ...names: string[]) => {
    if (value) for (const name of names) params[name] = value;
  };
  add(itemIds, "item_id", "itemIds");
  add(query.expoId || query.expo_id, "expo_id", "expoId");
  add(query.sceneId || query.scene_id, "scene_id", "sceneId");
  add(query.activityId || query.activity_id, "act_id", "activityId");
  add(query.floorId || query.floor_id, "floor_id", "floorId");
  add(query.zvh_pid || pageInfo.id, "page_id", "pageId");
  add(query.srcinfo, "srcinfo");
  add(count, "count");
  // The default has only a length: without `col` it is `{ length: 4 }`, which matches the `count`
  // that is asked for.
  return { ...slot, __data_type: "jsonp", __data_param: params, __data_default: { length: count } };
}

function personalizeShop(moduleData: UnknownRecord) {
  const params = valueAt(moduleData, "shop", 0, "__data_param");
  const pid = valueAt(moduleData, "setting", "pid");
  // Changes the shop's tag in place, and only if the module has both a tag and a `pid`.
  if (isObject(params) && pid) params.personalPid = pid;
}
