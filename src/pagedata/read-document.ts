import { closeGaps } from "../shared/values/gaps";
import { isObject, isPlainObject, type UnknownRecord } from "../shared/values/objects";
import type { PageDocument } from "./page-document";

/** A screen from outside, once `readPageDocument` has accepted it. */
export interface Screen extends PageDocument {
  modules: NonNullable<PageDocument["modules"]>;
}

/** The value as a screen; undefined when no page can be made of it, so that the next source gets its turn. */
export function readPageDocument(value: unknown): Screen | undefined {
  if (!isPlainObject(value)) return undefined;
  const { modules, pageInfo, hasMoreModules } = value;
  // A screen that only says whether more follow brings none.
  const hasModules = Array.isArray(modules)
    ? !modules.length || modules.some(isPlainObject)
    : modules === undefined && hasMoreModules !== undefined;
  // A page that has ended needs none: it only says where visitors go instead.
  const hasEnded = isObject(pageInfo) && pageInfo.pageStatus === "over";
  return hasModules || hasEnded ? repairPageDocument(value) : undefined;
}

/** Whether the value is a screen with a module list, made for that device. */
export function isScreenFor(device: string, value: unknown): value is UnknownRecord {
  return isPlainObject(value) && Array.isArray(value.modules) && value.device === device;
}

/** Removes, in place, the members that are not of their kind. What is inside them stays the service's word. */
export function repairPageDocument(document: UnknownRecord): Screen {
  const dropUnless = (holder: UnknownRecord, keys: string[], isValid: (value: unknown) => boolean) => {
    for (const key of keys) if (!isValid(holder[key])) delete holder[key];
  };
  dropUnless(document, ["pageInfo", "data", "seed", "sysInfo", "fri"], isPlainObject);
  dropUnless(document, ["allUI", "failApp", "serverBottomApp"], Array.isArray);
  const { data, modules, allUI } = document;
  if (isObject(data)) {
    dropUnless(data, Object.keys(data), isObject);
    closeGaps(data, { onlyOfObjects: true });
  }
  if (Array.isArray(allUI)) document.allUI = allUI.filter(isObject);
  return Object.assign(document, {
    modules: Array.isArray(modules) ? modules.filter(isObject) : [],
  }) as Screen;
}
