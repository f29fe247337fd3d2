import type { FellowRequestInfo, ModuleId, ModuleInfo } from "../../pagedata/api";
import type { AnnouncedFloor, ElevatorEntry } from "../../platform/contracts/floors";
import { fireWindowEvent } from "../../platform/window-events";
import { insertFloor, withoutFloors } from "./elevator-list";
import { FloorListKeeper } from "./floor-list-keeper";

/** Nonsense in one screen's data must not cost the floors of all others. */
const itemsOf = <Item>(list: Item[] | undefined) => (Array.isArray(list) ? list.filter(Boolean) : []);

/** The elevator list of a channel page, to which each screen may add floors. */
export class AllUIManager extends FloorListKeeper {
  /** The floors of modules without rows. They return if the module's code was only late. */
  private withheld: ElevatorEntry[] = [];

  /** The event follows each refresh by `eventDelayMs`. */
  constructor(private readonly eventDelayMs: number) {
    super();
  }

  /** Starts from the list of the page's first screen. */
  init(allUI: ElevatorEntry[]) {
    this.allUI = allUI;
    this.withheld = [];
    this.inited = true;
  }

  /**
   * Applies what a new screen brought, and returns the list. Modules without rows have no floor; `modules`, those
   * of the page so far, give the place of one that returns.
   */
  updateScreen(emptyModuleIds: (ModuleId | undefined)[], fri: FellowRequestInfo, modules: ModuleInfo[]) {
    const { moduleIdList, allUIUpdates } = fri;
    if (Array.isArray(moduleIdList)) this.moduleList = moduleIdList.map((id) => ({ uuid: id, moduleId: id }));

    let floors = this.remove(itemsOf(allUIUpdates?.remove));
    for (const floor of withoutFloors(this.withheld, emptyModuleIds)) {
      floors = insertFloor(floors, modules, floor.elevatorid, floor);
    }
    this.withheld = [...this.withheld, ...floors].filter(({ elevatorid }) =>
      emptyModuleIds.includes(elevatorid),
    );
    floors = withoutFloors(floors, emptyModuleIds);

    for (const floor of itemsOf(allUIUpdates?.add)) {
      if (floor.elevator && floor.elevatorid)
        floors = insertFloor(floors, this.moduleList, floor.elevatorid, floor);
    }
    this.update(floors);
    return floors;
  }

  /** The list without the given floors, which also never return. */
  protected override remove(ids: ModuleId[]) {
    this.withheld = withoutFloors(this.withheld, ids);
    return super.remove(ids);
  }

  protected insert(moduleId: ModuleId | undefined, floor: AnnouncedFloor) {
    return insertFloor(this.allUI, this.moduleList, moduleId, floor);
  }

  protected announce() {
    setTimeout(() => fireWindowEvent("onRefreshAllUI", { allUI: this.allUI }), this.eventDelayMs);
  }
}
