import type { ModuleId, ModuleInfo } from "../../pagedata/api";
import type { AnnouncedFloor, ElevatorEntry } from "../../platform/contracts/floors";
import { withoutFloors } from "./elevator-list";

/** Changes within this time give one refresh. */
const refreshThrottleMs = 300;

/**
 * Keeps the elevator list, the floors that the page's navigation shows, in step with the page's titles. One per
 * page; pages read its public members. Each page generation has its own kind.
 */
export abstract class FloorListKeeper {
  allUI: ElevatorEntry[] = [];
  /** The page's modules in their order. */
  moduleList: Partial<ModuleInfo>[] = [];
  inited = false;
  /** False while a refresh is pending. */
  allUIRefreshAllowFlag = true;
  setAllUIFn?: (allUI: ElevatorEntry[]) => void;

  constructor() {
    if (typeof window !== "undefined") this.bindEvent();
  }

  bindEvent() {
    window.addEventListener("hideFloorTitle", ({ detail }) => {
      if (!detail?.moduleId) return;
      const remaining = this.remove([detail.titleData?.elevatorid ?? detail.moduleId]);
      if (remaining.length < this.allUI.length) this.update(remaining);
    });
    window.addEventListener("customTitleCreated", ({ detail }) => {
      if (detail) this.update(this.insert(detail.moduleId, detail.titleData ?? {}));
    });
  }

  refreshAllUI() {
    if (!this.allUIRefreshAllowFlag || typeof window === "undefined") return;
    this.allUIRefreshAllowFlag = false;
    setTimeout(() => {
      this.announce();
      this.allUIRefreshAllowFlag = true;
      this.setAllUIFn?.(this.allUI);
    }, refreshThrottleMs);
  }

  /** Fires `onRefreshAllUI`. */
  protected abstract announce(): void;

  /** The list with the floor of a title that a module shows. */
  protected abstract insert(moduleId: ModuleId | undefined, floor: AnnouncedFloor): ElevatorEntry[];

  /** The list without the given floors. */
  protected remove(ids: ModuleId[]) {
    return withoutFloors(this.allUI, ids);
  }

  protected update(floors: ElevatorEntry[]) {
    this.allUI = floors;
    this.refreshAllUI();
  }
}
