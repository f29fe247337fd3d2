import type { FellowRequestInfo, ModuleId, ModuleInfo } from "../../pagedata/api";
import type { ElevatorEntry } from "../../platform/contracts/floors";
import { fireWindowEvent } from "../../platform/window-events";
import { insertFloor, withoutFloors } from "./elevator-list";

/** Changes within this time give one refresh. */
const refreshThrottleMs = 300;

/**
 * Keeps the elevator list, the floors that the page's navigation shows, in step with the page, and announces
 * changes with the window event `onRefreshAllUI`. One per page; pages read its public members.
 */
export class AllUIManager {
  allUI: ElevatorEntry[] = [];
  /** The page's modules in their order. */
  moduleList: Partial<ModuleInfo>[] = [];
  inited = false;
  /** False while a refresh is pending. */
  allUIRefreshAllowFlag = true;
  setAllUIFn?: (allUI: ElevatorEntry[]) => void;
  /** The floors of modules without rows. They return if the module's code was only late. */
  private withheld: ElevatorEntry[] = [];

  /** The event follows each refresh by `eventDelayMs`. */
  constructor(private readonly eventDelayMs: number) {
    if (typeof window === "undefined") return;
    window.addEventListener("hideFloorTitle", ({ detail }) => {
      if (!detail?.moduleId) return;
      const remaining = this.remove([detail.titleData?.elevatorid ?? detail.moduleId]);
      if (remaining.length < this.allUI.length) this.update(remaining);
    });
    window.addEventListener("customTitleCreated", ({ detail }) => {
      if (detail)
        this.update(insertFloor(this.allUI, this.moduleList, detail.moduleId, detail.titleData ?? {}));
    });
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
    if (moduleIdList) this.moduleList = moduleIdList.map((id) => ({ uuid: id, moduleId: id }));

    let floors = this.remove(allUIUpdates?.remove ?? []);
    for (const floor of withoutFloors(this.withheld, emptyModuleIds)) {
      floors = insertFloor(floors, modules, floor.elevatorid, floor);
    }
    this.withheld = [...this.withheld, ...floors].filter(({ elevatorid }) =>
      emptyModuleIds.includes(elevatorid),
    );
    floors = withoutFloors(floors, emptyModuleIds);

    for (const floor of allUIUpdates?.add ?? []) {
      if (floor.elevator && floor.elevatorid)
        floors = insertFloor(floors, this.moduleList, floor.elevatorid, floor);
    }
    this.update(floors);
    return floors;
  }

  /** The list without the given floors, which also never return. */
  private remove(ids: ModuleId[]) {
    this.withheld = withoutFloors(this.withheld, ids);
    return withoutFloors(this.allUI, ids);
  }

  private update(floors: ElevatorEntry[]) {
    this.allUI = floors;
    if (!this.allUIRefreshAllowFlag || typeof window === "undefined") return;
    this.allUIRefreshAllowFlag = false;
    setTimeout(() => {
      setTimeout(() => fireWindowEvent("onRefreshAllUI", { allUI: this.allUI }), this.eventDelayMs);
      this.allUIRefreshAllowFlag = true;
      this.setAllUIFn?.(this.allUI);
    }, refreshThrottleMs);
  }
}
