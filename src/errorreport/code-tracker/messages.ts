import { oneIn } from "../../shared/reporting/sampling";
import { randomInt } from "../../shared/values/random-ids";
import { encodeText } from "../../shared/values/text-encoding";
import { formatQueue, mergeQueue, type QueueItem, renderFields } from "./queue-items";

/** Of a message's encoded records, so that it fits into a URL. */
export const maxMessageLength = 1700;
/** A merged record's count is known only once the message is full; this much room is left for it. */
const reservedCount = 1000;

/** One in how many occurrences of an item is sent. */
type RateOf = (item: QueueItem) => number;

/** A random choice of the merged records. Their counts are scaled up to stand for those left out. */
export function normalMessage(queue: unknown[], rateOf: RateOf) {
  const groups = shuffle(mergeQueue(queue));
  const chosen: { fields: string; count: number }[] = [];
  let messageLength = 0;
  for (const group of groups) {
    const fields = renderFields(group.point);
    if (fields === undefined) continue;
    const { length } = encodeText(fields + reservedCount);
    if (messageLength + length > maxMessageLength) break;
    const rate = rateOf(group);
    if (!oneIn(rate)) continue;
    messageLength += length;
    chosen.push({ fields, count: group.length * rate });
  }
  const scale = Math.round(groups.length / chosen.length);
  return chosen.map(({ fields, count }) => fields + count * scale).join(";");
}

/** The first records of the queue, in order, and the items for which there was no room. */
export function fullMessage(queue: unknown[], rateOf: RateOf, maxLength: number) {
  const items = formatQueue(queue);
  const records: string[] = [];
  let messageLength = 0;
  let reached = 0;
  for (; reached < items.length; reached++) {
    const item = items[reached]!;
    const fields = renderFields(item.point);
    if (fields === undefined) continue;
    const { length } = encodeText(fields + item.length);
    if (length > maxLength) continue;
    if (messageLength + length > maxLength) break;
    const rate = rateOf(item);
    if (!oneIn(rate)) continue;
    messageLength += length;
    records.push(fields + item.length * rate);
  }
  return { message: records.join(";"), rest: items.slice(reached) };
}

function shuffle<Item>(items: Item[]) {
  for (let last = items.length - 1; last > 0; last--) {
    const other = randomInt(0, last);
    [items[last], items[other]] = [items[other]!, items[last]!];
  }
  return items;
}
