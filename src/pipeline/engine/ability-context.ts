import type { GatewayRequestParams, GatewayResponse } from "../../service/gateway/types";
import type { ModuleInfo } from "../shared/page-data";

/** Full module name to module class, or whatever the module exports. */
export type ClassMap = Record<string, any>;

/** What a page declares as `$ability`: which abilities assemble it, in which order, with which options. */
export interface AbilityDeclaration {
  abilities?: Record<string, { version: string }>;
  plugins?: AbilityEntry[];
  /** The steps in order; those of an inner list run side by side. */
  tubes: (AbilityEntry | AbilityEntry[])[];
  /** Package id to that ability's options. */
  config?: Record<string, object>;
}

export interface AbilityEntry {
  package: string;
  entry: string;
}

export interface HookEvent<Payload = any> {
  time: number;
  params: Payload;
}

/**
 * What the engine hands to every ability as `this`; the first argument holds the ability's options. Abilities
 * also run in engines that don't offer the optional members.
 */
export interface AbilityContext {
  /** With a function: listens. Otherwise fires, in the order in which listeners came. */
  hook(name: string, handler: (event: HookEvent) => void, options?: { once?: boolean }): void;
  hook(name: string, payload?: unknown): void;
  /** Offers a function to the other abilities as `context[name]`. */
  define(name: string, operation: (...values: any[]) => any): void;
  store: Store;
  event: {
    $on(name: string, listener: (payload: any) => void): void;
    $emit(name: string, payload?: unknown): void;
  };
  module: {
    fetchAll(modules: Pick<ModuleInfo, "fullName">[]): Promise<ClassMap>;
    fetch(modules: { fullName: string; entry: string }[]): Promise<ClassMap>;
  };
  /** No further step runs, in this pass or a later one. */
  suspend(): void;
  tube: {
    suspend(): void;
    /** Runs the steps declared after the calling step again, over the store as it stands. */
    rerun?(): void;
  };
  /** Starts over from the first step with a cleared store. */
  reset(): void;
  gatx(request: GatewayRequestParams): Promise<GatewayResponse>;
  /** The value that the file at `url` hands to the page's function of the given name. */
  jsonp(
    url: string,
    options: { timeout: number; jsonpCallbackFunctionName: string; url?: string; method?: "jsonp" },
  ): Promise<any>;
  /** The developer's log. */
  log?: { (...details: unknown[]): void; error(...details: unknown[]): void };
  /** Functions that abilities have defined. */
  [defined: string]: any;
}

export interface Store {
  /** The live value at a dotted path; nothing when there is none. */
  get(path: string): any;
  /** Values are kept by reference; missing parents are made. */
  set(path: string, value: unknown): void;
}

/** The default export of an ability's `plugin/index` or `tube/index`. */
export type AbilityFunction<Options = any> = (this: AbilityContext, options: Options) => unknown;
