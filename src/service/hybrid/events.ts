/*
 * Keeps handlers by event name and runs them in the order they were added, with the layer as
 * argument.
 */
import { guarded } from "../../shared/guarded";
import type { Hybrid } from "./types";

type Handler = (orvq: Hybrid) => void;

export function events(orvq: Hybrid) {
  const handlers: Record<string, Handler[]> = {};
  const of = (name: string) => handlers[name] || [];

  return {
    event: {
      add(name: string, handler: Handler) {
        // `concat` makes a new list, so a trigger under way doesn't reach handlers added
        // meanwhile.
        handlers[name] = of(name).concat(handler);
      },
      remove(name: string, handler?: Handler) {
        // Without a `handler` the filter drops them all, which `happen` relies on.
        handlers[name] = of(name).filter((other) => handler && other !== handler);
      },
      trigger(name: string) {
        for (const handler of of(name)) guarded(handler, orvq, orvq);
      },
    },
  };
}

/** An event that comes once. */
export function happen({ event }: Hybrid, name: string) {
  event.trigger(name);
  event.remove(name);
}
