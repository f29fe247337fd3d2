import type { UnknownRecord } from "../../../shared/values/objects";
import type { PageConfig } from "../page-logger/state";

/** In the order in which they were first set, which is their order in every record. */
export type Settings = UnknownRecord;

/** A hook returns other arguments for the call, nothing to leave them, or a promise of either. */
export type BeforeHook<Args extends unknown[]> = (...args: Args) => unknown;

/** The global `VUZ`. Hooks replace `log` and `setConfig`, so both are always called through the object. */
export interface ExperienceSdk {
  setConfig(nameOrSettings: string | Settings, value?: unknown): void;
  getConfig(): Settings;
  getConfig(name: string): unknown;
  /** Begins a new page view. */
  updatePVID(): void;
  /** Records an entry; `combo: false` gives it a record of its own. Throws at data that has no JSON form. */
  log(type?: string, data?: UnknownRecord, options?: { combo?: boolean }): void;
  /** Sends the body of a record. */
  send(body: string): void;
  before<Args extends unknown[]>(
    fn: (...args: Args) => unknown,
    hook: BeforeHook<Args>,
  ): (...args: Args) => unknown;
  after<Args extends unknown[]>(
    fn: (...args: Args) => unknown,
    hook: (...args: Args) => void,
  ): (...args: Args) => unknown;
  /** Added by the page logger. */
  setVUDPageConfig?(config: PageConfig): void;
}

declare global {
  interface Window {
    VUZ?: ExperienceSdk;
    VUZ_CONFIG?: Settings;
    /** Calls from before the SDK has loaded: `{ action, arguments }`, or a function that gets the SDK. */
    VUZ_QUEUE?: unknown[];
    /** The same, as older pages spell it. */
    VUZ_QUENE?: unknown[];
    VUZ_DISABLE_POST?: boolean;
  }
}
