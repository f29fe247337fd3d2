import { quietly, tallyx } from "./logger";

type Hook = (logger: unknown, options?: unknown) => unknown;

/** Functions that hear of each page view or record; those asked before can call it off. */
function createHooks() {
  const hooks: Hook[] = [];
  return {
    add(hook: Hook) {
      if (typeof hook === "function") hooks.push(hook);
    },
    /** False when a hook answered exactly that; the hooks after it are not asked. */
    call: (options?: unknown) => hooks.every((hook) => quietly(() => hook(tallyx, options)) !== false),
  };
}

export const beforePageView = createHooks();
export const afterPageView = createHooks();
export const beforeRecord = createHooks();
export const afterRecord = createHooks();
