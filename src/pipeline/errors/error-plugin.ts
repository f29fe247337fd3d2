import { globalScope } from "../../shared/runtime";
import type { UnknownRecord } from "../../shared/values/objects";

/** Hands the errors of the page's assembly to the error reporter, also before that has loaded. */
export default function forwardErrors() {
  globalScope.addEventListener?.("pushTubeError", ({ detail }) => {
    const { code, message, data = [], sampling } = detail;
    const record: UnknownRecord = { type: "manual", code, message };
    if (sampling) record.sampling = sampling;
    data.forEach((value, at) => {
      record[`c${at + 1}`] = value;
    });
    window.Faultline2 ??= [];
    window.Faultline2.push(record);
  });
}
