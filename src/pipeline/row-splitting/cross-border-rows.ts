/*
 * Places and cuts modules for `crossBorderRows`: `placeModules` has `splitAndReport` make the
 * rows, then asks `crossBorderListFor` where they go. A missing class or an empty split becomes a
 * tube error through `report`.
 */
import { dataModuleId, type ModuleInfo } from "../../pagedata/api";
import { type ModuleClass, type ModuleRow, splitModule } from "../../render/api";
import { globalScope } from "../../shared/runtime";
import { asArray, isObject, type UnknownRecord } from "../../shared/values/objects";
import { pushTubeError } from "../shared/tube-error";
import { blockAt, crossBorderBlocks } from "./module-rows";

/** In design units, for the common modules that name no height. */
const knownHeights: Record<string, number> = {
  "@orvq/pmod-mosaiko-act-headbanner4-vyxa": 460,
  "@orvq/pmod-headbanner-live": 460,
  "@orvq/pmod-ark-act-automated-headbanner": 460,
  "@orvq/pmod-ark-qsfp-universal-vyxa-seaitem": 260,
  "@orvq/pmod-vyxa-mod-common-lift": 100,
};

/** Page data, page settings and the class each have a say in where a module goes. */
export function crossBorderListFor(moduleInfo: ModuleInfo, moduleClass: ModuleClass) {
  // This names a list, not a word of the block table, so "ownList" is passed on as it is and
  // `listNamed` creates it if need be.
  if (moduleInfo.modulePosition) return String(moduleInfo.modulePosition);
  const headIds = asArray(globalScope.__pageSettings?.multiBlockConfig?.headerModIdList);
  // The first that is set wins. A module in `headIds` gets "headblock", hence `headBlockModList`,
  // whatever `modulePosition` its class has.
  const position =
    moduleInfo.settings?.moduleRenderPosition ||
    moduleClass.moduleRenderPosition ||
    (headIds.includes(moduleInfo.moduleId) ? "headblock" : moduleClass.modulePosition);
  return blockAt(crossBorderBlocks, position);
}

/** Splits a copy of the data, and reports a module that gives no rows. */
export const splitAndReport: typeof splitModule = (moduleInfo, moduleClass, data, page) => {
  // A module's `getModuleRows` may change what it is given, for example by splicing its items; the
  // copy keeps that out of the page data.
  const rows = splitModule(moduleInfo, moduleClass, copyOf(data), {
    ...page,
    passesDescriptor: true,
    onEmpty: (message) => report("split-empty", message, moduleInfo),
  });
  const { moduleHeight, moduleType } = moduleClass;
  if (rows[0] && moduleHeight !== undefined) rows[0].moduleHeight = moduleHeight;
  if (rows[0] && moduleType !== undefined) rows[0].moduleType = moduleType;
  applyKnownHeights(rows);
  return rows;
};

export function applyKnownHeights(rows: ModuleRow[]) {
  for (const { moduleClass = {}, moduleInfo, splitResult } of rows) {
    // Classes that give a height or make their own rows keep the height they have; for the others
    // a name not in the table counts 0.
    if (moduleClass.getModuleRowHeight === undefined && !moduleClass.getModuleRows) {
      splitResult.layoutHeight = knownHeights[moduleInfo.fullName] ?? 0;
    }
  }
}

export const reportMissingClass = (moduleInfo: ModuleInfo) =>
  report("no-define", `no define of ${moduleInfo.fullName}`, moduleInfo);

function report(what: string, message: string, moduleInfo: ModuleInfo) {
  const data = [dataModuleId(moduleInfo), moduleInfo.fullName];
  pushTubeError({ code: `tubes_modsplit-ability_${what}`, message, data });
}

/** Two levels deep. */
function copyOf(data: UnknownRecord) {
  const copy = { ...data };
  for (const [key, value] of Object.entries(copy)) {
    // Deeper objects stay shared: `items` is a new array, but `items[0]` is still the page data's
    // own object.
    if (isObject(value)) copy[key] = Array.isArray(value) ? [...value] : { ...value };
  }
  return copy;
}
