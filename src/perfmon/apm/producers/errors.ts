import {
  readMember,
  readText,
  rejectionMessage,
  stackFrames,
  watchRejections,
} from "../../../shared/reporting/error-events";
import { caught, debug } from "../core/log";
import type { Payload } from "../core/records";
import type { Sdk } from "../core/sdk";

export function watchErrors(sdk: Sdk) {
  window.addEventListener("error", (event) => {
    caught(() => sdk.collect("error", describeError(event)));
  });
  watchRejections((event) => {
    caught(() => sdk.collect("error", { msg: rejectionMessage(event) }));
  });
  debug("错误采集模块初始化正常");
}

/** `source` is an error, or what wraps one in its member `error`, as an error event does. */
export function describeError(source: unknown): Payload {
  if (typeof source === "string") return { msg: source };
  const error = readMember(source, "error") || source;
  return {
    name: readMember(error, "name") || readMember(source, "name"),
    msg: readMember(source, "message") || readMember(error, "message"),
    stack: stackFrames(error) || readText(error, "stack"),
    file: readMember(source, "filename") || "",
    line: readMember(source, "lineno") || "",
    col: readMember(source, "colno") || "",
  };
}
