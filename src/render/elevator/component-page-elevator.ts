import type { ModuleId, ModuleInfo } from "../../pagedata/api";
import type { AnnouncedFloor, ElevatorEntry } from "../../platform/contracts/floors";
import { fireWindowEvent } from "../../platform/window-events";
import { insertFloor } from "./elevator-list";
import { FloorListKeeper } from "./floor-list-keeper";

/** The elevator list of a component page. */
export class ElevatorListManager extends FloorListKeeper {
  /** Only the first call counts. */
  initAllUI(allUI: ElevatorEntry[], onChange: (allUI: ElevatorEntry[]) => void) {
    if (this.inited) return;
    this.allUI = allUI;
    this.setAllUIFn = onChange;
    this.inited = true;
  }

  /** The list of the fresh first screen goes in place of the stored one's. */
  replaceAllUI(allUI: ElevatorEntry[]) {
    this.update(allUI);
  }

  updateModuleList(modules: Partial<ModuleInfo>[]) {
    this.moduleList = modules;
  }

  /** Removes the first floor of each module that gave no row, and returns the list. */
  handleEmptyModuleRows(moduleIds: (ModuleId | undefined)[]) {
    const emptyFloors = moduleIds.map((id) => this.allUI.find(({ elevatorid }) => elevatorid === id));
    this.update(this.allUI.filter((floor) => !emptyFloors.includes(floor)));
    return this.allUI;
  }

  protected announce() {
    fireWindowEvent("onRefreshAllUI", { allUI: this.allUI });
  }

  protected insert(moduleId: ModuleId | undefined, { floorTitle, elevatorid }: AnnouncedFloor) {
    return insertFloor(
      this.allUI,
      this.moduleList,
      moduleId,
      { floorTitle, elevatorid },
      { allowsRepeats: true },
    );
  }
}
