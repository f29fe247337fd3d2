/*
 * Provides the event bus that scripts share through `tallyx`, creating one only if none is there
 * yet.
 */
import { createEmitter } from "../../shared/emitter";
import { tallyx } from "./logger";

/** Who listens to these later still gets the last announcement. */
const kept = ["statoraInitContext", "statoraReady", "setPageSPM", "setMetaInfo"];

interface EventBus {
  subscribe(topic: string, listener: (...details: any[]) => void): void;
  subscribeOnce(topic: string, listener: (...details: any[]) => void): void;
  publish(topic: string, ...details: unknown[]): void;
}

/**
 * An existing bus is kept because replacing it would cut off those who have subscribed to it.
 */
export const bus: EventBus = (tallyx.statora_pubsub ??= createBus());

function createBus(): EventBus {
  const { on, emit } = createEmitter(kept);
  return {
    subscribe(topic, listener) {
      if (typeof listener === "function") on(topic, listener);
    },
    subscribeOnce(topic, listener) {
      // The listener stays registered after its first call, and this flag turns later
      // announcements away.
      let isTold = false;
      on(topic, (...details) => {
        if (isTold) return;
        isTold = true;
        listener(...details);
      });
    },
    publish: emit,
  };
}
