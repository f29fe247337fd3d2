import type { ModuleId } from "../../platform/contracts/page-info";
import { commaList } from "../../shared/values/flags";
import { asArray, asRecord, asString, type UnknownRecord } from "../../shared/values/objects";
import { dataModuleId, type ModuleInfo } from "../page-document";
import { campaignPageIdOf } from "../page-url";
import { repairPageDocument } from "../read-document";
import type { Draft } from "./types";

/** Page information from outside, with the members that all steps count on. */
export function toDraft(info: unknown): Draft {
  const screen = repairPageDocument(asRecord(info));
  const { pageInfo = {}, data = {}, sysInfo = {}, fri = {} } = screen;
  return Object.assign(screen, { pageInfo, data, sysInfo, fri });
}

/** The id by which plugins know a module; those of the oldest page builder have only a `mosaikoId`. */
export const pluginModuleId = (module: ModuleInfo) => dataModuleId(module) || asString(module.mosaikoId);

/** Takes the modules out of the page, and returns their ids. */
export function removeModules(draft: Draft, isUnwanted: (module: ModuleInfo) => unknown): ModuleId[] {
  const removed = draft.modules.filter(isUnwanted);
  draft.modules = draft.modules.filter((module) => !removed.includes(module));
  return removed.map(pluginModuleId);
}

/** The same; the ids join those that the screen lists as removed. */
export function dropModules(draft: Draft, isUnwanted: (module: ModuleInfo) => unknown) {
  draft.removedModuleIdsMap = [...(draft.removedModuleIdsMap ?? []), ...removeModules(draft, isUnwanted)];
}

export const campaignPageId = ({ pageInfo }: Draft) => campaignPageIdOf(pageInfo.path)?.toString();

/** Makes further parameters of a tag tell its slot's fallback files apart. */
export function addBackupParams(params: UnknownRecord, ...names: string[]) {
  params.backupParams = [...new Set([...commaList(params.backupParams), ...names])].sort().join(",");
}

/** The entries of a list in the page builder's configuration. */
export const recordsOf = (list: unknown) => asArray(list).map(asRecord);

/** Whether a list holds the value; the page builder writes ids now as numbers, now as strings. */
export const listsId = (list: unknown, id: unknown) => asArray(list).map(String).includes(String(id));

/** The page builder writes times as "2026-08-09 10:00:00", in its own zone. NaN for anything else. */
export const parseBuilderTime = (time: unknown) => Date.parse(`${String(time).replace(" ", "T")}+08:00`);

/** The members of a module's descriptor that say which code shows it. */
export const packageOf = ({ fullName, name, version }: UnknownRecord) => ({
  fullName: asString(fullName),
  name: asString(name),
  version: asString(version),
});
