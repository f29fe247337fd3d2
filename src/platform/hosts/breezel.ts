// The group's apps show pages in the container Breezel. Its bridge library puts these objects on the page.

/** What the container itself brings; the bridge library builds on it. */
export interface BreezelChannel {
  /** Hands a call, with JSON text, to the app. `answered` is called once. */
  send(
    plugin: string,
    method: string,
    params: string,
    answered: (isSuccess: boolean, answer: any) => void,
  ): void;
}

/** What a failed call answers: codes such as "HY_NO_HANDLER", as a list or a single text. */
export interface BridgeFailure {
  ret: string | string[];
  msg?: string;
}

type Received = (answer: any) => void;
type Failed = (failure: BridgeFailure) => void;

export interface BreezelBridge {
  /** True inside the container. */
  isAvailable: boolean;
  /** The promise rejects as `failure` is called; `timeout` is in milliseconds. */
  call(
    plugin: string,
    method: string,
    params: object | string,
    success?: Received,
    failure?: Failed,
    timeout?: number,
  ): Promise<any> | undefined;
  call2?(name: string, params: object, success?: Received, failure?: Failed): void;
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
