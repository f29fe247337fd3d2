import { type ComponentType, h } from "../../platform/components";
import type { Store } from "../engine/ability-context";
import { containerModuleId, type ModuleRow } from "../shared/page-data";
import { ModuleContainer } from "./module-container";
import { groupByModule } from "./module-groups";
import type { ModuleProps } from "./module-row";

/** A row list of the page's own, and the component that holds its modules. */
interface CustomPosition {
  posName: string;
  ctnComponent: ComponentType<any>;
}

/** The whole page as it stands in the store: one container for each module, block after block. */
export function pageTree(store: Store, onAppear: (firstRow: ModuleRow) => void) {
  const common = {
    isHydrate: store.get("env.isHydrate"),
    device: store.get("env.device"),
    deviceLevel: store.get("env.deviceLevel"),
    allUI: store.get("pageData.allUI") ?? [],
    pageInfo: store.get("pageData.pageInfo"),
    sysInfo: store.get("pageData.sysInfo"),
  };

  function block(listName: string, type: string) {
    const rows: ModuleRow[] = store.get("moduleRows")?.[listName] ?? [];
    const moduleProps: ModuleProps = { ...common, type };
    return groupByModule(rows).map((group, at) => (
      <ModuleContainer
        key={`${containerModuleId(group[0]!.moduleInfo)}-${at}`}
        rows={group}
        moduleProps={moduleProps}
        onAppear={onAppear}
      />
    ));
  }

  const { posName, ctnComponent: Custom }: Partial<CustomPosition> =
    store.get("render.customPosConfig") ?? {};
  const custom = posName && Custom ? block(posName, posName) : [];
  return (
    <div id="recyclerview">
      {block("backgroundModList", "background")}
      {block("headerModList", "header")}
      {block("bodyModList", "cell")}
      {block("footerModList", "footer")}
      {Custom && custom.length > 0 && <Custom>{custom}</Custom>}
    </div>
  );
}
