import { callLogger } from "../../platform/logger";
import type { AbilityContext } from "../engine/ability-context";
import { containerModuleId, type ModuleRow } from "../shared/page-data";

/** Logs each module once, when it first comes into view. */
export function logModuleExposures({ event, store }: AbilityContext) {
  event.$on("Render.Module.onAppear", ({ moduleInfo }: ModuleRow) => {
    const id = String(containerModuleId(moduleInfo));
    const seen = store.get("pageSpm.moduleExpMap") ?? {};
    if (id.endsWith("-floorTitle") || seen[id]) return;
    store.set("pageSpm.moduleExpMap", { ...seen, [id]: true });
    const { spma, spmb } = store.get("pageData.pageInfo") ?? {};
    const position = `${spma}.${spmb}.${moduleInfo.spm || id}`;
    callLogger("record", "/hippalon.module.exp", "EXP", `spm=${position}`, "POST");
  });
}
