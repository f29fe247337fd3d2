import { createEmitter } from "../../shared/async/emitter";

type Topic = "response-item" | "bottom-cdn" | "error";
type Listener = (detail: unknown) => void;

/** An event emitter. An "error" that nobody listens to does no harm. */
export class Events {
  private emitter = createEmitter<Record<Topic, [unknown]>>();

  on(topic: Topic, listener: Listener) {
    this.emitter.on(topic, listener);
    return this;
  }

  off(topic: Topic, listener: Listener) {
    this.emitter.off(topic, listener);
    return this;
  }

  emit(topic: Topic, detail: unknown) {
    this.emitter.emit(topic, detail);
  }
}
