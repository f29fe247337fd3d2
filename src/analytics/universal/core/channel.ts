/*
 * Keeps two tables by event name: handlers to call, and argument lists for subscribers still to
 * come. `publish` reaches only handlers that are registered already, and `cachePubs` only stores.
 * Changes replace a name's array instead of altering it, so a publication under way finishes the
 * list that it began with.
 */
import type { Foreign } from "../../../shared/foreign";
import { guarded } from "../../../shared/guarded";

type Handler = (...args: Foreign[]) => void;

/** Pages can replace these tables with plain objects, where "constructor" names something else. */
const entriesOf = <Entry>(table: Record<string, Entry[]> | undefined, name: string): Entry[] =>
  Array.isArray(table?.[name]) ? table[name] : [];

function checkHandler(handler: unknown) {
  if (typeof handler !== "function") throw new TypeError(`${handler} is not a function`);
}

function addHandler<Self extends Channel>(channel: Self, name: string, handler: Handler) {
  channel.handlers ??= {};
  channel.handlers[name] = [...entriesOf(channel.handlers, name), handler];
  return channel;
}

/** The publish-subscribe operations of every SDK object. */
export class Channel {
  declare handlers?: Record<string, Handler[]>;
  /** Arguments that each later subscriber gets at once. */
  declare pubs?: Record<string, unknown[][]>;

  setHandlers(handlers: Record<string, Handler[]>) {
    this.handlers = handlers;
  }

  subscribe(name: string, handler: Handler) {
    checkHandler(handler);
    // Replays the cached argument lists in the order they were stored, before the handler is
    // registered.
    for (const args of entriesOf(this.pubs, name)) guarded(handler, undefined, ...args);
    return addHandler(this, name, handler);
  }

  /**
   * Cached arguments are not replayed here: the handler waits for the next `publish`.
   */
  subscribeOnce(name: string, handler: Handler) {
    checkHandler(handler);
    let isCalled = false;
    const once: Handler = (...args) => {
      // A publication inside another one may have come first.
      if (isCalled) return;
      isCalled = true;
      // Comes before the call, so that a handler which throws is still removed.
      this.unsubscribe(name, once);
      handler(...args);
    };
    return addHandler(this, name, once);
  }

  unsubscribe(name: string, handler: Handler) {
    checkHandler(handler);
    const { handlers = {} } = this;
    const registered = entriesOf(handlers, name);
    if (registered.length) handlers[name] = registered.filter((other) => other !== handler);
    else delete handlers[name];
    return this;
  }

  publish(name: string, ...args: unknown[]) {
    for (const handler of entriesOf(this.handlers, name)) {
      // A table set from outside can hold other values than functions; these are skipped.
      if (typeof handler === "function") guarded(handler, undefined, ...args);
    }
    return this;
  }

  cachePubs(name: string, ...args: unknown[]) {
    this.pubs ??= {};
    this.pubs[name] = [...entriesOf(this.pubs, name), args];
  }
}
