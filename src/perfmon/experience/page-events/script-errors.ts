import { attempt } from "../../../shared/guarded";
import { withoutSecretFields, withoutSecrets } from "../../../shared/reporting/credential-removal";
import { readMember, readText, watchRejections } from "../../../shared/reporting/error-events";
import { createFloodGate } from "../../../shared/reporting/flood-gate";
import { globalsByName } from "../../../shared/runtime";
import { asRecord, asString, isObject, type UnknownRecord } from "../../../shared/values/objects";
import type { ExperienceSdk } from "../core/contract";
import { logQuietly } from "../core/sdk";
import { shorten } from "../shorten";
import { shapeStack } from "./stack";

const maxUrlLength = 1000;
const maxReasonJsonLength = 150;

/** Logs a "js_error" entry for each uncaught error and rejected promise. */
export function watchScriptErrors(sdk: ExperienceSdk) {
  // The page has brought the plugin itself.
  if (globalsByName.VUZPluginJsError) return;
  let count = 0;
  const isFlooded = createFloodGate(() => count);
  const log = (makeEntry: () => UnknownRecord | undefined) => {
    if (isFlooded()) return;
    count++;
    logQuietly(sdk, "js_error", makeEntry);
  };
  window.addEventListener("error", (event) => log(() => errorEntry(asRecord(event), event)));
  if (asRecord(sdk.getConfig("plugin_jserror")).disable_unhandled_rejection) return;
  watchRejections((event) =>
    log(() => {
      const rewrite = sdk.getConfig("plugin_js_error_processPromiseRejectReason");
      if (typeof rewrite !== "function") return errorEntry(describeRejection(event, event.reason), event);
      const reason: unknown = rewrite(event.reason);
      return reason || reason === 0 ? errorEntry(describeRejection(event, reason), event) : undefined;
    }),
  );
}

/** `record` has the members of an error event, and may have `stack`, `error_type` and `error_code`. */
function errorEntry(record: UnknownRecord, event: Event) {
  const message = asString(readMember(record, "message"));
  return {
    message,
    url: shorten(record.filename, maxUrlLength),
    lineno: record.lineno,
    colno: record.colno,
    stack: shapeStack(withoutSecrets(readText(record.error, "stack") || readText(record, "stack"))),
    error_type:
      /Uncaught (\w+):/.exec(message)?.[1] || record.error_type || record.name || event.constructor.name,
    error_code: record.error_code ?? "",
  };
}

/** Up to its place. It has to begin a line: a pattern that could begin anywhere would hold up the page. */
const firstFrame = /^ *at (.*?):(\d+):(\d+)/m;

function describeRejection(event: Event, reason: unknown) {
  // Safari names the place in members of its own.
  const { message, sourceURL, line, column } = asRecord(reason);
  const stack = readText(reason, "stack");
  const [, frame = "", stackLine, stackColumn] = firstFrame.exec(stack) ?? [];
  const hasOwnPlace = typeof column === "number";
  const asJson = () =>
    attempt(() => JSON.stringify(withoutSecretFields(reason)).slice(0, maxReasonJsonLength));
  return {
    message:
      (typeof reason === "string" ? reason : asString(message)) ||
      readMember(event, "message") ||
      (isObject(reason) && asJson()),
    filename: sourceURL || frame.slice(frame.indexOf("(") + 1) || undefined,
    lineno: hasOwnPlace ? line : stackLine,
    colno: hasOwnPlace ? column : stackColumn,
    stack,
  };
}
