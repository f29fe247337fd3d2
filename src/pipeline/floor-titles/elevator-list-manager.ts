import type { ElevatorEntry, ModuleInfo } from "../shared/page-data";
import { type AnnouncedFloor, insertFloor, withoutFloors } from "./elevator-list";

/** What a page's screens tell about its floors: part of the data's `fri`. */
export interface ScreenFloors {
  /** Ids of all the page's modules in their order. */
  moduleIdList?: (string | number)[];
  allUIUpdates?: { add?: AnnouncedFloor[]; remove?: string[] };
}

/** Keeps the floors that the page's navigation shows in step with the page. One exists per page. */
export class AllUIManager {
  allUI: ElevatorEntry[] = [];
  /** The page's modules in their order. */
  moduleList: Partial<ModuleInfo>[] = [];
  /** Has a page handed over its list? */
  inited = false;
  /** False while an announcement is on its way. */
  allUIRefreshAllowFlag = true;
  setAllUIFn?: (allUI: ElevatorEntry[]) => void;

  constructor() {
    if (typeof window === "undefined") return;
    window.addEventListener("hideFloorTitle", (event) => {
      const { moduleId, titleData } = (event as CustomEvent).detail ?? {};
      if (!moduleId) return;
      const left = withoutFloors(this.allUI, [titleData?.elevatorid ?? moduleId]);
      if (left.length < this.allUI.length) this.change(left);
    });
    window.addEventListener("customTitleCreated", (event) => {
      const { detail } = event as CustomEvent;
      if (detail) {
        this.change(insertFloor(this.allUI, this.moduleList, detail.moduleId, detail.titleData ?? {}));
      }
    });
  }

  /** Takes in what a new screen brought; modules without a row have no floor. */
  updateScreen(emptyModuleIds: (string | number | undefined)[], fri: ScreenFloors) {
    const { moduleIdList, allUIUpdates } = fri;
    if (moduleIdList) this.moduleList = moduleIdList.map((id) => ({ uuid: id, moduleId: id }));
    let list = withoutFloors(this.allUI, [...emptyModuleIds, ...(allUIUpdates?.remove ?? [])]);
    for (const floor of allUIUpdates?.add ?? []) {
      if (floor.elevator && floor.elevatorid) {
        list = insertFloor(list, this.moduleList, floor.elevatorid, floor);
      }
    }
    this.change(list);
    return list;
  }

  private change(list: ElevatorEntry[]) {
    this.allUI = list;
    if (!this.allUIRefreshAllowFlag || typeof window === "undefined") return;
    this.allUIRefreshAllowFlag = false;
    setTimeout(() => {
      setTimeout(() => {
        window.dispatchEvent(new CustomEvent("onRefreshAllUI", { detail: { allUI: this.allUI } }));
      }, 500);
      this.allUIRefreshAllowFlag = true;
      this.setAllUIFn?.(this.allUI);
    }, 300);
  }
}
