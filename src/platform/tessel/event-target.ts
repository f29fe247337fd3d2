/*
 * Gives objects events without storing a field on them. Each method finds the emitter of its
 * `this` in a shared WeakMap and creates one on first use, so objects that share these methods
 * still have separate listeners.
 */
import { createEmitter } from "../../shared/async/emitter";
import type { Foreign } from "../../shared/foreign";
import { wordsOf } from "./words";

type Listener = (...args: Foreign[]) => void;

/**
 * Weak keys let an owner be collected along with its listeners.
 */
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
