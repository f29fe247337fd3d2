// The bus on which markup modules and their page talk; pages publish it as `__$PEvent`.
import type { ModuleId } from "../../pagedata/api";
import { guarded } from "../../shared/guarded";
import type { TrackingParams } from "../components/tracker-link/tracking-params";
import type { PageModule } from "./page-module";

export interface TrackEvent {
  type: string;
  target?: Element;
  /** The module's name. */
  module?: string;
  moduleId?: ModuleId;
  spmc?: ModuleId;
  terminal?: "h5";
  trackParams?: TrackingParams;
  /** The target is the module's container. */
  isModuleRoot?: boolean;
}

export interface HideEvent {
  moduleId?: ModuleId;
  errMsg?: string;
  ctx?: PageModule<unknown>;
}

/** Modules may use further names among themselves. */
interface Payloads {
  /**
   * Listing a name here types its payload in `on`, `once` and `trigger`; other names fall to the
   * index signature and give `unknown`.
   */
  lmr_track_event: TrackEvent;
  lmr_hide_mod: HideEvent;
  [name: string]: unknown;
}

type Handler<Name extends string> = (payload: Payloads[Name]) => void;

interface Subscription {
  name: string;
  handler(payload: unknown): void;
  isOnce?: boolean;
}

/** Another emitter, as far as `listenTo` needs it. */
interface Source {
  on(name: string, handler: Handler<string>): unknown;
  off(name: string, handler: Handler<string>): unknown;
}

declare global {
  interface Window {
    __$PEvent?: PageEventBus;
  }
}

let subscriptions: Subscription[] = [];
/**
 * Kept apart from `subscriptions`: these handlers sit on other emitters, so `off` doesn't reach
 * them and only `stopListening` ends them.
 */
let listenedTo: (Subscription & { source: Source })[] = [];

/** What isn't given matches all. */
const matches = (entry: Subscription, name?: string, handler?: unknown) =>
  (!name || entry.name === name) && (!handler || entry.handler === handler);

/**
 * Nothing checks for duplicates: a handler added twice runs twice for each trigger, and one `off`
 * removes both.
 */
function on<Name extends string>(name: Name, handler: Handler<Name>) {
  subscriptions.push({ name, handler });
}

/**
 * Without arguments this empties the bus, for all its users. With a handler alone, it is removed
 * under every name.
 */
function off<Name extends string>(name?: Name, handler?: Handler<Name>) {
  subscriptions = subscriptions.filter((entry) => !matches(entry, name, handler));
}

const bus = {
  on,
  off,
  bind: on,
  unbind: off,
  once<Name extends string>(name: Name, handler: Handler<Name>) {
    subscriptions.push({ name, handler, isOnce: true });
  },
  /** All handlers have run when it returns. */
  trigger<Name extends string>(name: Name, payload?: Payloads[Name]) {
    // This list is fixed before the first handler runs. A handler that is added meanwhile waits
    // for the next trigger, and one that is removed meanwhile still runs.
    const due = subscriptions.filter((entry) => entry.name === name);
    // The `once` entries go before any handler runs, so one that triggers the same name again
    // isn't called a second time.
    subscriptions = subscriptions.filter((entry) => !(entry.isOnce && entry.name === name));
    for (const { handler } of due) guarded(handler, bus, payload);
  },
  listenTo(source: Source, name: string, handler: Handler<string>) {
    source.on(name, handler);
    listenedTo.push({ source, name, handler });
  },
  // Each argument narrows the choice; with none, every source is let go.
  stopListening(source?: Source, name?: string, handler?: Handler<string>) {
    const ended = listenedTo.filter(
      (entry) => (!source || entry.source === source) && matches(entry, name, handler),
    );
    // The list is replaced before the sources are called, so it is already up to date if an `off`
    // of theirs comes back here.
    listenedTo = listenedTo.filter((entry) => !ended.includes(entry));
    for (const entry of ended) entry.source.off(entry.name, entry.handler);
  },
};

export type PageEventBus = typeof bus;
export default bus;
