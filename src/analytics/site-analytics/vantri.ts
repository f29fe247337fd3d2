// The facade through which the pages of these sites log.

export type Track = (event: string, properties?: unknown, callback?: unknown, options?: unknown) => unknown;

/** The operations that the loader mirrors into the SDK's queue. */
export interface MirroredOperations {
  /** Properties for all later events. */
  register(properties: unknown): unknown;
  track: Track;
  track_links(selectors: unknown, eventName: string, properties?: unknown, options?: unknown): unknown;
  track_forms(
    selectors: unknown,
    eventName: string,
    properties?: unknown,
    callback?: unknown,
    timeoutMs?: number,
  ): unknown;
}

export interface Facade extends Partial<MirroredOperations> {
  /** The version of the SDK, on a facade that is more than a stub. */
  __SV?: unknown;
  set_config?(config: object): void;
}

declare global {
  interface Window {
    vantri?: Facade;
  }
}
