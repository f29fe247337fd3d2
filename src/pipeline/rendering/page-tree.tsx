import { containerModuleId } from "../../pagedata/api";
import { h } from "../../platform/components";
import type { ModuleRow } from "../../render/api";
import { throwLater } from "../../shared/guarded";
import { inNativeEngine, onServer } from "../../shared/runtime";
import type { Store } from "../engine/ability-context";
import { messageOf, pushTubeError } from "../shared/tube-error";
import { ModuleContainer } from "./module-container";
import { groupByModule } from "./module-groups";
import type { ModuleProps } from "./module-row";

/** The whole page as the store has it: one container for each module, block after block. */
export function pageTree(store: Store, onAppear: (firstRow: ModuleRow) => void) {
  const { isHydrate, device, deviceLevel } = store.get("env") ?? {};
  const { allUI = [], pageInfo, sysInfo } = store.get("pageData") ?? {};
  const moduleRows = store.get("moduleRows");

  function block(type: string, rows: ModuleRow[] = []) {
    const moduleProps: ModuleProps = { isHydrate, type, device, deviceLevel, allUI, pageInfo, sysInfo };
    // Keyed by id alone, so that modules keep their state when a late one is inserted above them.
    return groupByModule(rows).map((group) => (
      <ModuleContainer
        key={containerModuleId(group[0].moduleInfo)}
        rows={group}
        moduleProps={moduleProps}
        isolates="module"
        onError={reportFailure}
        attributes={{ onAppear: () => onAppear(group[0]) }}
      />
    ));
  }

  const { posName, ctnComponent: CustomContainer } = store.get("render.customPosConfig") ?? {};
  const custom = posName && moduleRows ? block(posName, Reflect.get(moduleRows, posName)) : [];
  return (
    <div id="recyclerview">
      {block("background", moduleRows?.backgroundModList)}
      {block("header", moduleRows?.headerModList)}
      {block("cell", moduleRows?.bodyModList)}
      {block("footer", moduleRows?.footerModList)}
      {CustomContainer && custom.length > 0 && <CustomContainer>{custom}</CustomContainer>}
    </div>
  );
}

function reportFailure(error: unknown) {
  pushTubeError({ code: "tubes_render-ability_errorBoundary", message: messageOf(error) });
  if (onServer && location.search.includes("ssrThrowError=true")) throw error;
  // The page's own error handlers still get it, and the other modules stay.
  if (!onServer && !inNativeEngine) throwLater(error);
}
