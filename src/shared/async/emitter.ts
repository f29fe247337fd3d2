import type { Foreign } from "../foreign";
import { guarded } from "../guarded";

/**
 * Synchronous events; `Topics` gives each topic's arguments. Sticky topics replay their latest arguments to
 * those who subscribe later.
 */
export function createEmitter<Topics extends Record<keyof Topics, unknown[]> = Record<string, Foreign[]>>(
  sticky: (keyof Topics)[] = [],
) {
  type Listener<Topic extends keyof Topics> = (...args: Topics[Topic]) => void;
  const listeners: { [Topic in keyof Topics]?: Listener<Topic>[] } = Object.create(null);
  const latest: Partial<Topics> = Object.create(null);

  function off<Topic extends keyof Topics>(topic: Topic, listener: Listener<Topic>) {
    listeners[topic] = listeners[topic]?.filter((other) => other !== listener);
  }

  return {
    on<Topic extends keyof Topics>(topic: Topic, listener: Listener<Topic>) {
      listeners[topic] = [...(listeners[topic] ?? []), listener];
      const args: Topics[Topic] | undefined = latest[topic];
      if (args) guarded(listener, undefined, ...args);
      return () => off(topic, listener);
    },
    off,
    emit<Topic extends keyof Topics>(topic: Topic, ...args: Topics[Topic]) {
      if (sticky.includes(topic)) latest[topic] = args;
      for (const listener of listeners[topic] ?? []) guarded(listener, undefined, ...args);
    },
  };
}
