/*
 * Keeps four separate lists of callbacks, for before and after page views and records, and calls
 * them in the order they were added.
 */
import type { LogHook, PageViewOptions } from "../../../platform/contracts/logger";
import { quietly } from "../../common/quietly";
import { tallyx } from "./state";

function createHooks() {
  const hooks: LogHook[] = [];
  // A hook that throws returns no false, so it neither cancels the log nor stops the hooks behind
  // it.
  const call = (hook: LogHook, options?: PageViewOptions) => quietly(() => hook(tallyx, options));
  return {
    add(hook: LogHook) {
      if (typeof hook === "function") hooks.push(hook);
    },
    /** The first hook that returns exactly false cancels the log; those after it aren't called. */
    allow: (options?: PageViewOptions) => hooks.every((hook) => call(hook, options) !== false),
    notify(options?: PageViewOptions) {
      for (const hook of hooks) call(hook, options);
    },
  };
}

export const beforePageView = createHooks();
export const afterPageView = createHooks();
export const beforeRecord = createHooks();
export const afterRecord = createHooks();
