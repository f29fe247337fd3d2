// The progressive container Tavrix puts these objects on the pages that it shows.

type Callback = (response: unknown) => void;

export interface TavrixContainer {
  environment?: {
    /** True for a page that runs under the container's default manifest. */
    manifestPreset?: boolean;
    manifestUrl?: string;
    appVersion?: string;
  };
  config?: { bundleUrl?: string };
  manifest?: { clearCache?(bundle: { url: string }): void };
  /** Replies arrive as "message" events on the window. */
  postMessage?(message: { type: string }, target: "AppWorker"): void;
  /** Data that the container requested while the page was opening. */
  dataPrefetch?: {
    getData(request: { key: string }, onSuccess: Callback, onFailure: Callback): void;
  };
  /** The container's own page tracking. */
  gavello?: { pageAppear(params: object): void; pageDisappear(params: object): void };
  performance?: {
    /** Responds with the container's own timestamps: by callback or with a promise, depending on its version. */
    report?(timestamps: Record<string, number | null>, onResponse: Callback): unknown;
    onProperty?(trace: { property: object }, onSuccess: Callback, onFailure: Callback): void;
    onStage?(trace: { stage: object }, onSuccess: Callback, onFailure: Callback): void;
  };
}

declare global {
  interface Window {
    tavrix?: TavrixContainer;
    /** An object inside the container; some versions set it to null. */
    __tavrix_environment__?: object | null;
  }
}
