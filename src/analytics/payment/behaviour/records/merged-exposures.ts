import { cleanRecord } from "../../../../shared/reporting/credential-removal";
import { asString, type UnknownRecord } from "../../../../shared/values/objects";
import type { FormattedRecord, LogRecord } from "../types";

/** The same in every item, and long. */
const omittedParams = ["fullURL", "mBizScenario", "mPageState", "mPageName", "version"];

/** Items by `rid`. Not a map: the collector gets whole numbers first, rising, as an object orders its keys. */
type Groups = Record<string, string[]>;

/** Collects the exposures of a block's items, to send them as one record for each block. */
export function createExposureMerger() {
  /** The first record of each spm gives all its merged records their other fields. */
  const models = new Map<string, LogRecord>();
  const batch = new Map<string, Groups>();

  return {
    add(spm: string, record: FormattedRecord) {
      const { rid, ...params } = record.param4;
      const item = itemText(cleanRecord(params));
      if (!models.has(spm)) models.set(spm, record);
      const groups: Groups = batch.get(spm) ?? Object.create(null);
      batch.set(spm, groups);
      (groups[asString(rid)] ??= []).push(item);
    },

    closeBatch() {
      const records = [...batch].map(([spm, groups]) => ({ ...models.get(spm), param4: batchText(groups) }));
      batch.clear();
      return records;
    },
  };
}

const itemText = (params: UnknownRecord) =>
  Object.entries(params)
    .filter(([key]) => !omittedParams.includes(key))
    .map(([key, value]) => `${key}|${value ?? ""}`)
    .join(";");

/** "exposed=rid|1:<item>&<item>__rid|2:<item>" */
function batchText(groups: Groups) {
  const texts = Object.entries(groups).map(([rid, items]) => `rid|${rid}:${items.join("&")}`);
  return `exposed=${texts.join("__")}`;
}
