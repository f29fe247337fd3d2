// What a page and its modules say to each other about rows, floor titles and scrolling.

import type { ModuleId } from "./page-info";

/** A floor that the page's navigation, its "elevator", can jump to. */
export interface ElevatorEntry {
  /** The label in the navigation. */
  elevator: string;
  elevatorid?: string;
  /** The module that added the entry; those of the page data have none. */
  sourceModuleId?: ModuleId;
}

/** A floor that a module, or the page data, wants in the elevator list. */
export interface AnnouncedFloor {
  elevator?: string;
  floorTitle?: string;
  elevatorid?: string;
}

export interface FloorTitleDetail {
  moduleId?: ModuleId;
  titleData?: AnnouncedFloor;
}

export interface FloorVisibilityDetail {
  elevatorid?: string;
  /** Where the content was moving: "up" while the visitor scrolls down. */
  direction: "up" | "down";
}

/** How a module changes its own rows. */
export interface RowEdit {
  moduleId: ModuleId;
  option?: {
    optType: "update" | "append";
    /** The data of each new row. */
    data: object[];
    /** For an update: the first row to replace, and how many. */
    startPos?: number;
    length?: number;
  };
}

/** A scroll event, with the measurements under the names that the native engine's lists use. */
export interface ScrollEvent extends Event {
  nativeEvent: {
    contentOffset: { x: number; y: number };
    contentSize: { width: number; height: number };
  };
}
