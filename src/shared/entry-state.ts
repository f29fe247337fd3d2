// What a visitor has opened or chosen on the page. The history's entry keeps it, which no link can write: it is there
// again when they come back to the page or reload it, and other tabs have their own.
import { attempt } from "./guarded";
import { asRecord } from "./values/objects";

export const readEntryState = (name: string): unknown => asRecord(history.state)[name];

export function keepInEntry(name: string, value: unknown) {
  // Browsers refuse too many in a short time.
  attempt(() => history.replaceState({ ...asRecord(history.state), [name]: value }, ""));
}
