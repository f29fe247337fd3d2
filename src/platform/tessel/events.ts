import { createEmitter } from "../../shared/emitter";
import type { Foreign } from "../../shared/foreign";
import { DOM, type Target, wordsOf } from "./dom";

export type Handler = (event: Foreign) => unknown;

const listen =
  (method: "addEventListener" | "removeEventListener") =>
  (target: Target | EventTarget, types: string, handler: Handler) => {
    const targets: EventTarget[] = target instanceof EventTarget ? [target] : DOM.query(target);
    // A click follows a tap at once, and keyboards and screen readers make one too.
    for (const one of targets)
      for (const type of wordsOf(types)) one[method](type === "tap" ? "click" : type, handler);
  };

/** Events of the document; `types` are separated by blanks. */
export const domEvents = { on: listen("addEventListener"), detach: listen("removeEventListener") };

type Listener = (...args: Foreign[]) => void;

const emitters = /* @__PURE__ */ new WeakMap<
  object,
  ReturnType<typeof createEmitter<Record<string, Foreign[]>>>
>();

function emitterOf(owner: object) {
  const emitter = emitters.get(owner) || createEmitter();
  emitters.set(owner, emitter);
  return emitter;
}

/** Mixed into an object, gives it events of its own. */
export const eventTarget = {
  on(names: string, handler: Listener) {
    for (const name of wordsOf(names)) emitterOf(this).on(name, handler);
  },
  detach(names: string, handler: Listener) {
    for (const name of wordsOf(names)) emitterOf(this).off(name, handler);
  },
  fire(names: string, ...args: unknown[]) {
    for (const name of wordsOf(names)) emitterOf(this).emit(name, ...args);
  },
};

export const eventModule = { on: domEvents.on, detach: domEvents.detach, Target: eventTarget };
