import type { RecordArguments } from "../../platform/contracts/logger";
import { callLogger } from "../../platform/logger";
import { attempt } from "../../shared/guarded";

export const footerLogKey = "/sc.mobile.global-footer";
export const downloadLogKey = "/sc.mobile.download-app";

/** Sends a record, or queues it until the logger has loaded. */
export function recordLog(...args: RecordArguments) {
  if (window.tallyx?.record) window.tallyx.record(...args);
  else callLogger("record", ...args);
}

/** Sends a click record if the logger is there; else it is dropped. */
export function recordIfLoaded(logkey: string, gokey: string, method = "GET", onDone?: () => void) {
  window.tallyx?.record?.(logkey, "CLK", gokey, method, onDone);
}

const getSpmParts = (element: Element = document.body) => attempt(() => window.g_SPM?.getParam(element));

/** An element's position code a.b.c.d.e; empty without the logger. */
export function getSpmString(element?: Element) {
  const parts = getSpmParts(element);
  return parts ? [parts.a, parts.b, parts.c, parts.d, parts.e].join(".") : "";
}
