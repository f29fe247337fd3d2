// The payment app Coinvera shows pages with this bridge of its own.

export interface CoinveraBridge {
  call?(name: string, params: object, onDone: (response: unknown) => void): void;
  startupParams?: Record<string, unknown>;
}

declare global {
  interface Window {
    CoinveraJSBridge?: CoinveraBridge;
  }
}
