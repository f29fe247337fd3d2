/**
 * `_apm("create", { pid })`, `_apm("set", "puid", id)`: the APM SDK's commands. Until the SDK has loaded, a stub
 * holds their arguments in `q`.
 */
export interface ApmCommand {
  (command: string, ...args: unknown[]): unknown;
  q?: ArrayLike<unknown>[];
  /** When the stub was made. */
  l?: number;
}
