import { makePageViewId } from "../../../shared/page-view-id";
import { globalScope } from "../../../shared/runtime";
import { flatMap } from "../../../shared/values/arrays";
import { asString, isPlainObject, valueAt } from "../../../shared/values/objects";
import { cloneJson, parseJson } from "../../../shared/values/parse-json";
import { repairPageDocument } from "../../read-document";
import { parseBuilderTime } from "../draft";
import { settings } from "../settings";
import type { Context, Draft } from "../types";

/** By device: the campaign's setting that names the section at the head of all its pages. */
const headerSectionSettings = { native: "vueCommonSection", phone: "h5HeaderSection", pc: "pcHeaderSection" };

/** Takes over what the earlier screens have fixed, unfolds the sections, and sets the time. */
export function prepare(draft: Draft, { pvuuid, fri, query }: Context) {
  draft.pvuuid = pvuuid || draft.pvuuid || globalScope.__pvuuid || makePageViewId();
  // Slot clients read it there, and the first screen's slots are requested before the caller can store it.
  globalScope.__pvuuid ||= draft.pvuuid;
  const sentBack = typeof fri === "string" ? parseJson(fri) : cloneJson(fri);
  if (isPlainObject(sentBack)) draft.fri = sentBack;
  insertSections(draft);
  draft.sysInfo.serverTime = query.zvh_system_time
    ? parseBuilderTime(query.zvh_system_time)
    : String(Date.now());
  draft.isFirstScreen = !draft.fri.moduleIdList?.length;
}

/** A section is a run of modules that several pages share. */
function insertSections(draft: Draft) {
  const { SECTION_SUFFIX_MAP: suffixes } = settings;
  const { device = "", sectionInfo, pageInfo } = draft;

  function modulesOfSection(name: unknown) {
    const section = name && valueAt(sectionInfo, `${name}${valueAt(suffixes, device) ?? suffixes.default}`);
    const { modules, data } = repairPageDocument({
      modules: valueAt(section, "components"),
      data: valueAt(section, "data", "page"),
    });
    Object.assign(draft.data, data);
    return modules;
  }

  // Backwards: where two sections have data for one module, the upper one's holds.
  const body = flatMap(draft.modules.reverse(), (module) =>
    module.isSection ? [...modulesOfSection(valueAt(module.config, "sectionName"))].reverse() : [module],
  ).reverse();
  const headerName = valueAt(pageInfo.$act, "globalConfig", asString(valueAt(headerSectionSettings, device)));
  draft.modules = [...modulesOfSection(headerName), ...body];
  delete draft.sectionInfo;
}
