/*
 * Gives abilities one function for both sides of a hook: a function as second argument subscribes,
 * anything else, even nothing, fires the hook with it as `params`.
 */
import { createEmitter } from "../../shared/async/emitter";
import type { Hook, HookEvent } from "./ability-context";
import type { HookName } from "./messages";

export function createHooks(): Hook {
  const { on, emit } = createEmitter<Record<HookName, [HookEvent]>>();

  return (name: HookName, handlerOrPayload?: unknown, options?: { once?: boolean }) => {
    if (typeof handlerOrPayload !== "function") {
      emit(name, { time: Date.now(), params: handlerOrPayload });
      return;
    }
    const off = on(name, (event) => {
      // Unsubscribing comes first, so a handler that throws or fires its own hook is already off.
      if (options?.once) off();
      handlerOrPayload(event);
    });
  };
}
