/*
 * Rearranges a page's modules by the answer of an outside service. Both plugins collect ids, ask
 * their service, match the answer to modules with `modulesNamed` and hand the result to `reorder`.
 * Modules that the answer doesn't name keep their positions, so an empty answer changes no order.
 * `floorDynamic` additionally removes the ranked modules beyond a limit.
 */
import { floorOrderAppIds } from "../../../shared/settings/page-data";
import { isTrue } from "../../../shared/values/flags";
import { asArray, asString } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { encodeText } from "../../../shared/values/text-encoding";
import { type ModuleInfo, moduleKey } from "../../page-document";
import { slotPlatformUrl } from "../../slots/slot-services";
import { pluginModuleId, recordsOf, removeModules } from "../draft";
import { callService, debugLog, enabledRules } from "../services";
import type { Draft, ModulePlugin } from "../types";

const sortingService = "com.vendaro.dzvq.client.base.service.FloorPsortService";

/** Those of the candidates that the ids name, in the order of the ids. */
function modulesNamed(candidates: ModuleInfo[], ids: unknown[]) {
  // An id without a candidate yields undefined, and a repeated id yields the same object again.
  // The set and the filter remove both, which `reorder` relies on: it needs each module once.
  const found = ids.map((id) => candidates.find((module) => String(pluginModuleId(module)) === String(id)));
  return [...new Set(found)].filter((module) => module !== undefined);
}

/** The modules change places among themselves, into the order given; all others stay where they are. */
function reorder(draft: Draft, ordered: ModuleInfo[]) {
  const queue = [...ordered];
  // With A B C D and the order D, B, the two free places are the second and the fourth, which
  // gives A D C B. Membership is tested on `ordered`, because `queue` shrinks during the pass.
  draft.modules = draft.modules.map((module) => (ordered.includes(module) && queue.shift()) || module);
}

/** Orders floors as the recommendation service says, and keeps only the best `sortSize` of them. */
export const floorDynamic: ModulePlugin = {
  name: "mosaiko-plugin-floor-dynamic",
  async handle({ data }, draft, context) {
    if (!data || !Object.keys(data).length) return;
    const isUnion = isTrue(draft.pageInfo.isUnionRmc);
    const ids = draft.modules.map(moduleKey);
    // Configured floors whose module isn't on this draft are not sent for ranking.
    const floors = recordsOf(data.floors).filter(({ moduleId }) => ids.includes(String(moduleId)));
    const appId = isUnion ? floorOrderAppIds.lamp : floorOrderAppIds.utcp;
    // `appId` and `floors` follow the spread, so they replace fields of the same name in the
    // configuration.
    const tag = {
      __data_url: slotPlatformUrl,
      __data_source: isUnion ? "srtv-lamp" : "utcp",
      __data_param: { ...data, appId, floors: JSON.stringify(floors) },
    };
    // Without floors no request is made, and the empty object leads to an empty ranking below.
    const response = floors.length ? await context.getResFromDataSource(tag) : {};
    const ranking = isTrue(response.success) ? recordsOf(response.floors || response.data) : [];
    // The first module is the page's head.
    const named = modulesNamed(
      draft.modules.slice(1),
      ranking.map(({ moduleId }) => moduleId),
    );
    reorder(draft, named);
    const sortSize = Number(data.sortSize);
    // A missing or non-numeric `sortSize` becomes NaN, fails the comparison and removes nothing.
    // With size 1 and the ranking C, B, the page A B C D is first ordered A C B D and then loses
    // B. Unranked modules don't count towards the limit.
    const surplus = sortSize > 0 ? named.slice(sortSize) : [];
    draft.removedModuleIdsMap = removeModules(draft, (module) => surplus.includes(module));
  },
};

/** Orders floors as the sorting service says for this visitor. */
export const floorSorting: ModulePlugin = {
  name: "mosaiko-plugin-dzvqpsort",
  async handle(config, draft, context) {
    debugLog(context, "plugin:mosaiko-plugin-dzvqpsort", config);
    const enabled = enabledRules(config.data?.modules);
    if (!enabled.size) return;
    // Only the ids of modules switched on in the configuration are sent, in page order.
    const ids = draft.modules.map(pluginModuleId).filter((id) => enabled.has(String(id)));
    const { usernick: userNick = "", utdid = "", url, query } = context;
    const { data = [] } = await callService(context, {
      __interface: sortingService,
      __method: "getFloorPsort",
      __argTypes: ["java.lang.String", "java.lang.String", "java.util.Map"],
      __args: [
        encodeText(asString(url)),
        draft.modules.length ? encodeText(JSON.stringify(ids)) : "",
        { userNick, utdid, pageId: query.zvh_pid, platform: 3 },
      ],
      appId: "dzvqpsort",
    });
    debugLog(context, "---dzvqpsort-start---", draft, data);
    // The order may come as an array or as JSON text. Text that can't be parsed leaves the page as
    // it is, and ids that are not on the page are skipped: C, A, X turns A B C D into C B A D.
    // Unlike in `floorDynamic`, the first module can move too.
    reorder(draft, modulesNamed(draft.modules, asArray(typeof data === "string" ? parseJson(data) : data)));
    debugLog(context, "---dzvqpsort-end---", draft.modules);
  },
};
