import { dataModuleId, type ElevatorEntry, type ModuleInfo } from "../shared/page-data";

type ModuleId = string | number | undefined;

/** A floor that a module, or the page data, wants in the list. */
export interface AnnouncedFloor {
  elevator?: string;
  floorTitle?: string;
  elevatorid?: string;
}

/**
 * The list with one more entry: behind those of its module, else behind those of the nearest module before
 * it on the page, else in front.
 */
export function insertFloor(
  list: ElevatorEntry[],
  pageOrder: Partial<ModuleInfo>[],
  sourceModuleId: ModuleId,
  { elevator, floorTitle = "", elevatorid }: AnnouncedFloor,
): ElevatorEntry[] {
  if (!sourceModuleId) return list;
  const owners = list.map((entry) => entry.sourceModuleId ?? entry.elevatorid);
  let last = owners.lastIndexOf(sourceModuleId);
  if (last >= 0 && list[last]!.elevatorid === elevatorid) return list;
  let module = pageOrder.findIndex((other) => dataModuleId(other) === sourceModuleId);
  while (last < 0 && module > 0) last = owners.lastIndexOf(dataModuleId(pageOrder[--module]!));
  const entry = { elevator: elevator || floorTitle, elevatorid, sourceModuleId };
  return [...list.slice(0, last + 1), entry, ...list.slice(last + 1)];
}

export const withoutFloors = (list: ElevatorEntry[], ids: ModuleId[]) =>
  list.filter(({ elevatorid }) => !ids.includes(elevatorid));
