// The group's apps show pages in the container Breezel. Its bridge library puts these objects on the page.

/** What the container itself provides; the bridge library builds on it. */
export interface BreezelChannel {
  /** Hands a call to the app, with its parameters as JSON. `onDone` is called once. */
  send(
    plugin: string,
    method: string,
    json: string,
    onDone: (isSuccess: boolean, response: unknown) => void,
  ): void;
}

/** Why a call failed: codes such as "HY_NO_HANDLER", as an array or a single string. */
interface BridgeFailure {
  ret: string | string[];
  msg?: string;
}

/** The response is an object or its JSON, as the plugin pleases. */
type SuccessCallback = (response: unknown) => void;
type FailureCallback = (failure: BridgeFailure) => void;

export interface BreezelBridge {
  /** True inside the container. */
  isAvailable: boolean;
  /** The promise rejects when `onFailure` is called; older bridge libraries return none. */
  call(
    plugin: string,
    method: string,
    params: object | string | undefined,
    onSuccess?: SuccessCallback,
    onFailure?: FailureCallback,
    timeoutMs?: number,
  ): Promise<unknown> | undefined;
  /** The same for a name such as "Plugin.method". */
  call2?(name: string, params: object, onSuccess?: SuccessCallback, onFailure?: FailureCallback): void;
  getParam?(name: string): string;
}

declare global {
  interface Window {
    Breezel?: BreezelBridge;
    /** Set by the container before any script of the page runs. */
    __breezel__?: BreezelChannel;
    _BreezelReady?: boolean;
  }
}
