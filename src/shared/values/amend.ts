import { attempt } from "../guarded";
import type { UnknownRecord } from "./objects";

/** Sets members of an object of a caller's, unless it is frozen. The returned copy has them in any case. */
export function amend<Members extends object>(target: UnknownRecord, members: Members) {
  attempt(() => Object.assign(target, members));
  return { ...target, ...members };
}
