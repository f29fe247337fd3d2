/*
 * Turns the renderer's appear events into exposure records on the page logger, with a map in the
 * store that keeps repeats out. Modules seen before the listener was attached go through the same
 * function a microtask later.
 */
import { containerModuleId } from "../../pagedata/api";
import { callLogger } from "../../platform/logger";
import type { ModuleRow } from "../../render/api";
import type { AbilityContext } from "../engine/ability-context";

/** Logs each module once, when it first enters the viewport. */
export function logModuleExposures({ event, store }: AbilityContext) {
  function log({ moduleInfo }: ModuleRow) {
    const id = String(containerModuleId(moduleInfo));
    const seen = store.get("pageSpm.moduleExpMap") ?? {};
    if (id.endsWith("-floorTitle") || seen[id]) return;
    store.set("pageSpm.moduleExpMap", { ...seen, [id]: true });
    const { spma, spmb } = store.get("pageData.pageInfo") ?? {};
    // Read at logging time, so a code that `markExperiments` has set meanwhile counts: "a.b.m1/B"
    // instead of "a.b.m1".
    const spm = `${spma}.${spmb}.${moduleInfo.spm || id}`;
    callLogger("record", "/hippalon.module.exp", "EXP", `spm=${spm}`, "POST");
  }
  event.$on("Render.Module.onAppear", log);
  // The page view goes first.
  Promise.resolve().then(() => store.get("pageSpm.seenBefore")?.forEach(log));
}
