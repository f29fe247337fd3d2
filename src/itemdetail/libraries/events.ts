/*
 * Gives subclasses events of their own and a way to follow those of other objects. An emitter
 * delivers the calls, while a list of subscriptions remembers how to end each one. Both kinds of
 * subscription share that list and are told apart by their source.
 */
import { createEmitter } from "../../shared/async/emitter";
import type { Foreign } from "../../shared/foreign";

type Listener<Args extends unknown[]> = (...args: Args) => void;

/** A base class for what has events. `Topics` gives each event's arguments. */
export default class Events<Topics extends Record<keyof Topics, unknown[]> = Record<string, Foreign[]>> {
  private emitter = createEmitter<Topics>();
  /**
   * The source is this object for its own events, and the other object for those it follows.
   */
  private subscriptions: { source: object; name: unknown; listener: unknown; end(): void }[] = [];

  on<Name extends keyof Topics>(name: Name, listener: Listener<Topics[Name]>) {
    return this.subscribe(this, name, listener, this.emitter.on(name, listener));
  }

  once<Name extends keyof Topics>(name: Name, listener: Listener<Topics[Name]>) {
    // The emitter holds this wrapper, but the subscription records the original listener, by which
    // `off` can find it. Ending comes before the call, so a listener that triggers the same event
    // again is not run twice.
    const end = this.emitter.on(name, (...args) => {
      this.off(name, listener);
      listener(...args);
    });
    return this.subscribe(this, name, listener, end);
  }

  /** Without a listener, all of that event; without a name, all. */
  off<Name extends keyof Topics>(name?: Name, listener?: Listener<Topics[Name]>) {
    return this.end(
      (each) =>
        each.source === this && (!name || each.name === name) && (!listener || each.listener === listener),
    );
  }

  trigger<Name extends keyof Topics>(name: Name, ...args: Topics[Name]) {
    this.emitter.emit(name, ...args);
    return this;
  }

  /** Listens to another object until `stopListening`. */
  listenTo(source: Events, name: string, listener: Listener<Foreign[]>) {
    // Recorded on the listening side, so the source's own `off` does not end it.
    return this.subscribe(source, name, listener, source.emitter.on(name, listener));
  }

  stopListening(source?: object) {
    // Without a source, everything followed elsewhere ends, but listeners to this object's own
    // events stay.
    return this.end((each) => (source ? each.source === source : each.source !== this));
  }

  private subscribe(source: object, name: unknown, listener: unknown, end: () => void) {
    this.subscriptions.push({ source, name, listener, end });
    return this;
  }

  private end(isMeant: (subscription: Events["subscriptions"][number]) => boolean) {
    for (const { end } of this.subscriptions.filter(isMeant)) end();
    this.subscriptions = this.subscriptions.filter((each) => !isMeant(each));
    return this;
  }
}
