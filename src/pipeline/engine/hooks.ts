import { createEmitter } from "../../shared/emitter";
import type { AbilityContext, HookEvent } from "./ability-context";

/** Named moments of the page's assembly. Handlers are called at once, in the order in which they came. */
export function createHooks(): AbilityContext["hook"] {
  const { on, emit } = createEmitter();

  return (name: string, value?: unknown, options?: { once?: boolean }) => {
    if (typeof value !== "function") {
      emit(name, { time: Date.now(), params: value } satisfies HookEvent);
      return;
    }
    const off = on(name, (event: HookEvent) => {
      if (options?.once) off();
      value(event);
    });
  };
}
