import type { CodeTracker } from "../../platform/contracts/code-tracker";
import { attempt } from "../../shared/guarded";

/** The step that marks the start of the page, and the parent of those that name none. */
export const rootStep = "bat";

/** Reads the arguments of `batTrack` and times each step from the last occurrence of its parent. */
export function createStepTimer() {
  const marks = new Map<string, number>();

  return (...[key, second, third]: Parameters<CodeTracker["batTrack"]>) => {
    const hasOptionsSecond = typeof second === "object" && second !== null;
    const options = (hasOptionsSecond ? second : third) || {};
    const parent = key === rootStep ? "" : hasOptionsSecond ? rootStep : (second ?? rootStep);
    const module = options.module || "";
    const type = options.type || "normal";
    const msg = options.msg ?? "";
    const version = options.version || "";
    // Callers see the defaults in their own object, unless they have frozen it.
    attempt(() => Object.assign(options, { module, type, msg, version }));

    const now = Date.now();
    marks.set(key, now);
    const elapsedMs = Math.max(now - (marks.get(parent) ?? marks.get(rootStep) ?? now), 0);
    const isError = type === "error";
    return { module, isError, fields: [key, parent, module, version, msg, elapsedMs, Number(isError)] };
  };
}
