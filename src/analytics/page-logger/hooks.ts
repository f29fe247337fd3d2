import { quietly, tallyx } from "./logger";

type Hook = (logger: unknown, options?: unknown) => unknown;

/** Functions that hear of each page view or record. */
function createHooks() {
  const hooks: Hook[] = [];
  const call = (hook: Hook, options: unknown) => quietly(() => hook(tallyx, options));
  return {
    add(hook: Hook) {
      if (typeof hook === "function") hooks.push(hook);
    },
    /** May it be sent? The first hook that answers exactly false calls it off; those after it aren't asked. */
    ask: (options?: unknown) => hooks.every((hook) => call(hook, options) !== false),
    tell(options?: unknown) {
      for (const hook of hooks) call(hook, options);
    },
  };
}

export const beforePageView = createHooks();
export const afterPageView = createHooks();
export const beforeRecord = createHooks();
export const afterRecord = createHooks();
