import { dataModuleId, type ModuleId, type ModuleInfo } from "../../pagedata/api";
import type { AnnouncedFloor, ElevatorEntry } from "../../platform/contracts/floors";

/**
 * The list with one more entry: after those of its module, else after those of the nearest module before
 * it on the page, else first. One that repeats its module's last entry is left out, unless `allowsRepeats`.
 */
export function insertFloor(
  floors: ElevatorEntry[],
  pageOrder: Partial<ModuleInfo>[],
  sourceModuleId: ModuleId | undefined,
  { elevator, floorTitle = "", elevatorid }: AnnouncedFloor,
  { allowsRepeats = false } = {},
): ElevatorEntry[] {
  if (!sourceModuleId) return floors;
  const owners = floors.map((entry) => entry.sourceModuleId ?? entry.elevatorid);
  let previous = owners.lastIndexOf(sourceModuleId);
  if (!allowsRepeats && previous >= 0 && floors[previous]?.elevatorid === elevatorid) return floors;
  const moduleIds = pageOrder.map(dataModuleId);
  let moduleIndex = moduleIds.indexOf(sourceModuleId);
  while (previous < 0 && moduleIndex > 0) previous = owners.lastIndexOf(moduleIds[--moduleIndex]);
  const entry = { elevator: elevator || floorTitle, elevatorid, sourceModuleId };
  return [...floors.slice(0, previous + 1), entry, ...floors.slice(previous + 1)];
}

export const withoutFloors = (floors: ElevatorEntry[], ids: (ModuleId | undefined)[]) =>
  floors.filter(({ elevatorid }) => !ids.includes(elevatorid));
