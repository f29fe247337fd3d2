import type { TrackPoint } from "../../platform/contracts/code-tracker";
import { attempt } from "../../shared/guarded";
import { withoutSecrets } from "../../shared/reporting/credential-removal";
import { jsonOf } from "../../shared/reporting/finite-json";
import { asRecord, isObject } from "../../shared/values/objects";

/** A point, and how many occurrences it stands for. */
export interface QueueItem {
  length: number;
  point: TrackPoint;
}

/** Pages and storage fill the queues too: a bare point counts once, and what is no point is left out. */
export function formatQueue(entries: unknown[]): QueueItem[] {
  const items: QueueItem[] = [];
  for (const entry of entries) {
    const { length, point } = Array.isArray(entry) ? { length: 1, point: entry } : asRecord(entry);
    if (Array.isArray(point)) items.push({ length: Number(length) || 1, point });
  }
  return items;
}

/** Undefined for a key that has no string form. */
export const mergeKeyOf = ({ point }: QueueItem) => attempt(() => String(point[0]));

/** One item for each merge key. Which point stands for the others is drawn in proportion to the counts. */
export function mergeQueue(entries: unknown[]): QueueItem[] {
  const groups = new Map<string, QueueItem>();
  for (const item of formatQueue(entries)) {
    const key = mergeKeyOf(item);
    if (key === undefined) continue;
    const group = groups.get(key);
    if (!group) groups.set(key, item);
    else {
      group.length += item.length;
      if (Math.random() * group.length <= item.length) group.point = item.point;
    }
  }
  return [...groups.values()];
}

/** The fields of a point as a record has them, without secrets; undefined when one has no string form. */
export const renderFields = (point: TrackPoint) =>
  attempt(() => Array.from(point.slice(1), (field) => `${renderField(field)}|`).join(""));

export function renderField(field: unknown) {
  const text = isObject(field) ? (jsonOf(field) ?? "") : String(field ?? "");
  // Look-alikes take the place of the separators.
  return withoutSecrets(text).replace(/\|/g, "丨").replace(/;/g, "；");
}
