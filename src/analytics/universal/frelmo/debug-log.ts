import { attempt } from "../../../shared/guarded";
import { asRecord } from "../../../shared/values/objects";

let isOn = false;

export function isDebug(flag: unknown) {
  isOn = !!flag;
}

export function statoraDebugLog(name: string, data: unknown) {
  if (!isOn) return;
  attempt(() => {
    console.log(`statoraDebugLog ${name} start --- `);
    console.log(JSON.stringify(data));
    console.log("--- end --- ");
  });
}

/** The value of a JSON string; undefined, with a line in the debug log, when it is none. */
export const parseOrLog = (name: string, json: string): unknown =>
  attempt(
    () => JSON.parse(json),
    (error) => statoraDebugLog(name, { errorMsg: asRecord(error).message }),
  );
