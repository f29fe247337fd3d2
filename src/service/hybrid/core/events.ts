import type { Hybrid, HybridListener } from "../../../platform/contracts/hybrid";
import { guarded } from "../../../shared/guarded";

export function events(orvq: Hybrid) {
  const listeners: Record<string, HybridListener[]> = {};
  const listenersOf = (name: string) => listeners[name] || [];

  return {
    event: {
      add(name: string, listener: HybridListener) {
        listeners[name] = listenersOf(name).concat(listener);
      },
      remove(name: string, listener?: HybridListener) {
        listeners[name] = listenersOf(name).filter((other) => listener && other !== listener);
      },
      trigger(name: string) {
        for (const listener of listenersOf(name)) guarded(listener, orvq, orvq);
      },
    },
  };
}

/** Triggers an event of the start-up, and drops its listeners. */
export function triggerOnce({ event }: Hybrid, name: string) {
  event.trigger(name);
  event.remove(name);
}
