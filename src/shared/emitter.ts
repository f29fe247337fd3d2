/*
 * Keeps a list of listeners for each topic, which emit() calls in the order they were added. Each
 * call is guarded, so one that throws doesn't keep the rest from hearing.
 */
import { guarded } from "./guarded";

type Listener = (...details: any[]) => void;

/** Synchronous events. Topics named at creation keep their latest details for those who listen later. */
export function createEmitter(kept: string[] = []) {
  const listeners = new Map<string, Listener[]>();
  const latest = new Map<string, any[]>();

  const off = (topic: string, listener: Listener) => {
    // Makes a new list instead of changing the old one: an emit() under way goes on over that, and
    // skips nobody when a listener removes itself.
    listeners.set(
      topic,
      (listeners.get(topic) ?? []).filter((other) => other !== listener),
    );
  };

  return {
    on(topic: string, listener: Listener) {
      listeners.set(topic, [...(listeners.get(topic) ?? []), listener]);
      const details = latest.get(topic);
      // This call comes before on() has returned, so the listener can't use its own unsubscribe
      // function yet.
      if (details) guarded(listener, undefined, ...details);
      return () => off(topic, listener);
    },
    off,
    emit(topic: string, ...details: any[]) {
      if (kept.includes(topic)) latest.set(topic, details);
      for (const listener of listeners.get(topic) ?? []) guarded(listener, undefined, ...details);
    },
  };
}
