import { flatMap } from "../../../shared/values/arrays";
import { isTrue } from "../../../shared/values/flags";
import { asRecord, isObject, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { type ModuleInfo, moduleKey } from "../../page-document";
import type { PlacedTag } from "../../slots/data-tag";
import { settings } from "../settings";
import { runSourcePlugins } from "../source-plugins/run-source-plugins";
import type { Context, Draft } from "../types";
import { tagsOf } from "./split";

interface ModuleTag extends PlacedTag {
  module: ModuleInfo;
}

/** Keeps only the data of this screen's modules, and replaces its tags by the content of their slots. */
export async function fillSlots(draft: Draft, context: Context) {
  draft.srtvReq = [];
  // The markup modules of PC pages fetch their slots themselves.
  if (draft.device === "pc" && valueAt(draft.pageInfo.renderType, "pc") !== "vyxa") return;
  const ids = draft.modules.map(moduleKey);
  for (const id of Object.keys(draft.data)) if (!ids.includes(id)) delete draft.data[id];
  const places = flatMap(draft.modules, (module) =>
    tagsOf(draft, module).map((place) => ({ ...place, module })),
  );
  if (!places.length) return;

  for (const { module, tag, path } of places) {
    module.dataConfig = {};
    addRequestParams(tag.__data_param, draft, context);
    draft.srtvReq.push({ reqkey: path, reqdata: tag });
  }
  await runSourcePlugins(draft, context);
  const responses = await context.getResFromDataSource(draft.srtvReq);

  draft.serverBottomApp = [];
  for (const place of places) merge(draft, place, asRecord(responses[place.path]));
  draft.trackMap ??= {};
  delete draft.srtvReq;
}

function addRequestParams(params: UnknownRecord, { pvuuid }: Draft, { extParam, query }: Context) {
  params._pvuuid = pvuuid;
  const extra = extParam || (query.changeCount && `changeCount:${query.changeCount}`);
  if (extra) params.extParam = params.extParam ? `${params.extParam}---${extra}` : extra;
}

function merge(draft: Draft, { module, tag, parent, key, path }: ModuleTag, response: UnknownRecord) {
  if (isTrue(response.isBottomData) || isTrue(response.bottom)) draft.serverBottomApp?.push(path);
  const content = response.data || response.result;
  // A module's data is a map of keys, which an array can't take the place of.
  if (!isObject(content) || parent === draft.data) return;
  if (Number.parseInt(String(response.totalPage), 10) > 1) {
    // The module fetches the further pages with this tag.
    tag.__data_loadmore = true;
    asRecord(module.dataConfig)[path.slice(moduleKey(module).length + 1)] = parent[key];
  }
  const isRaw = settings.OUTPUT_RAW_DATA || draft.pageInfo.jumbrelConfig?.outputRawData;
  parent[key] = isRaw ? response : content;
}
