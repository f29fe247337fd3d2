/*
 * Wraps an emitter as the logger's event bus, whose subscribers are called with the details
 * published under their topic.
 */
import type { LoggerBus, LoggerTopics } from "../../../platform/contracts/logger";
import { createEmitter } from "../../../shared/async/emitter";

export function createBus(): LoggerBus {
  // Late subscribers to these topics still get the latest publication.
  const { on, emit } = createEmitter<LoggerTopics>([
    "statoraInitContext",
    "statoraReady",
    "setPageSPM",
    "setMetaInfo",
  ]);
  return {
    subscribe(topic, subscriber) {
      if (typeof subscriber === "function") on(topic, subscriber);
    },
    subscribeOnce(topic, subscriber) {
      // Set before the subscriber runs, so a publication made from inside it can't call it again.
      let isCalled = false;
      on(topic, (...details) => {
        if (isCalled) return;
        isCalled = true;
        subscriber(...details);
      });
    },
    publish: emit,
  };
}
