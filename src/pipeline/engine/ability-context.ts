import type { ModuleInfo, PageDocument } from "../../pagedata/api";
import type { GatewayRequestParams, GatewayResponse } from "../../service/api";
import type { Departure } from "../../shared/departure";
import type { BusEvents, DefinedFunctions, HookName, HookPayloads } from "./messages";
import type { ClassMap, StorePath, StoreValues } from "./store-values";

export type { AbilityDeclaration } from "../../platform/contracts/abilities";
export type { ClassMap };

/**
 * What the engine hands to every ability as `this`; the first argument holds the ability's options. Abilities
 * also run in engines that don't offer the optional members.
 */
export interface AbilityContext extends Partial<DefinedFunctions> {
  hook: Hook;
  /** Offers a function to the other abilities as `context[name]`. */
  define<Name extends keyof DefinedFunctions>(name: Name, operation: DefinedFunctions[Name]): void;
  store: Store;
  event: {
    $on<Name extends keyof BusEvents>(name: Name, listener: (payload: BusEvents[Name]) => void): void;
    $emit<Name extends keyof BusEvents>(name: Name, ...payload: Payload<BusEvents[Name]>): void;
  };
  /** Classes by full name. A module that fails or is too late is missing from the result. */
  module: {
    /**
     * A step waits only until some of them are there, and those that come with them. It runs again, with those
     * after it, when one arrives later. Whoever is no step waits for all of them; with `onLate`, which is then
     * called, only as a step does.
     */
    fetchAll(modules: Pick<ModuleInfo, "fullName">[], onLate?: () => void): Promise<ClassMap>;
    /** With a time limit, the caller can do without them. A step runs again here too. */
    fetch(modules: { fullName: string; entry: string }[], limitMs?: number): Promise<ClassMap>;
    /** Has code on its way for a later `fetchAll`. */
    prefetch?(modules: Pick<ModuleInfo, "fullName">[]): void;
    /** A module without a class may be missing, or may only need a little longer. */
    isUnderWay?(module: Pick<ModuleInfo, "fullName">): boolean;
    /** Code that has failed is requested again when it is next asked for. */
    forgetFailures?(): void;
  };
  /** No further step runs, in this pass or a later one. */
  suspend(): void;
  tube: {
    suspend(): void;
    /**
     * Runs the steps declared after the calling step again, once the present pass is over. `update` is called
     * right before them: the place for changes that no pass may see halfway.
     */
    rerun?(update?: () => void): void;
  };
  /** Starts over from the first step with a cleared store. */
  reset(): void;
  /** The present run. A step that waits for something takes it first, and leaves store and hooks alone once it is over. */
  run?: Run;
  /** For a plugin: its code came so late that the hooks of the first screen's data have already fired. */
  isLate?: boolean;
  /** In a page: requests that fail while it is being left have not failed. */
  departure?: Departure;
  /** In a page: the visitor has come back, and isn't yet where they were. Then nothing is to be held back. */
  isReturning?(): boolean;
  /** What the server renderer starts the engine with. */
  startOptions?: StartOptions;
  gatx(request: GatewayRequestParams): Promise<GatewayResponse>;
  /** The value that the script at `url` hands to the global function of the given name. */
  jsonp(
    url: string,
    options: { timeout: number; jsonpCallbackFunctionName: string; url?: string; method?: "jsonp" },
  ): Promise<unknown>;
  /** The developer's log. */
  log?: { (...details: unknown[]): void; error(...details: unknown[]): void };
}

/** All that happens between two resets. */
export interface Run {
  isOver: boolean;
}

export interface StartOptions {
  ssr?: { data: PageDocument };
}

export interface Store {
  /** The live value at a dotted path. */
  get<Path extends StorePath>(path: Path): StoreValues[Path] | undefined;
  /** Values are stored by reference; missing parents are created. */
  set<Path extends StorePath>(path: Path, value: StoreValues[Path]): void;
}

/** With a function, listens. Otherwise fires: handlers run at once, in the order in which they were added. */
export interface Hook {
  <Name extends HookName>(
    name: Name,
    handler: (event: HookEvent<HookPayloads[Name]>) => void,
    options?: { once?: boolean },
  ): void;
  <Name extends HookName>(name: Name, ...payload: Payload<HookPayloads[Name]>): void;
}

export interface HookEvent<Params = unknown> {
  /** Milliseconds since 1970. */
  time: number;
  params: Params;
}

/** A payload that may be undefined may also be left out. */
type Payload<Value> = undefined extends Value ? [payload?: Value] : [payload: Value];

/** The default export of an ability's `plugin/index` or `tube/index`. */
export type AbilityFunction<Options = object> = (this: AbilityContext, options: Options) => unknown;
