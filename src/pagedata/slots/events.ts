import { createEmitter } from "../../shared/emitter";

type Listener = (...details: any[]) => void;

const every = "*";

/** An object whose events others listen to. An "error" that nobody listens to does no harm. */
export class Events {
  constructor(private emitter = createEmitter()) {}

  on(topic: string, listener: Listener) {
    this.emitter.on(topic, listener);
    return this;
  }

  off(topic: string, listener: Listener) {
    this.emitter.off(topic, listener);
    return this;
  }

  emit(topic: string, ...details: any[]) {
    this.emitter.emit(topic, ...details);
    this.emitter.emit(every, topic, ...details);
  }

  /** Hands all events on to another object until the returned function is called. */
  forwardTo(other: Events) {
    return this.emitter.on(every, (topic: string, ...details) => other.emit(topic, ...details));
  }
}
