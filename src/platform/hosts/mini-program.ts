// Mini-programs run in other apps, which put this object on the page in place of a browser's own.

interface HostCallbacks {
  success?(response: unknown): void;
  fail?(error: unknown): void;
}

export interface HostRequest {
  url: string;
  method: string;
  data?: unknown;
  dataType?: string;
  headers?: Record<string, string>;
  /** In milliseconds. */
  timeout?: number;
  /** Some hosts take further options here. */
  _extInfo?: object;
  /** `data` is the response's body, in the form that `dataType` asks for. */
  success?: (response: { data?: unknown }) => void;
  fail?: (error: unknown) => void;
}

export interface MiniProgramHost {
  /** Its presence tells a mini-program from other pages. */
  alert?(options: object): void;
  showToast?(options: object): void;
  getSystemInfoSync?(): { app?: string };
  /** In the payment app: sends gateway requests under the name "gatx". Apps take "handleLoggingAction". */
  call?(name: string, request: object, onDone?: (response: unknown) => void): void;
  /** In all other apps: sends a gateway request and calls its `success` or `fail`. */
  sendGatx?(request: object): void;
  navigateTo?(page: { url: string }): void;
  /** From a page in a web view to the mini-program around it. */
  postMessage?(message: object): void;
  request?(request: HostRequest): void;
  httpRequest?(request: HostRequest): void;
  canIUse?(name: string): boolean;
  getSystemInfo?(callbacks: HostCallbacks): void;
  getLaunchOptionsSync?(): unknown;
  getAccountInfoSync?(): Partial<
    Record<"miniProgram" | "plugin", { appId?: string; version?: string; envVersion?: string }>
  >;
  getAppIdSync?(): { appId?: string };
  getStorage?(request: HostCallbacks & { key: string }): void;
  setStorage?(entry: { key: string; data: unknown }): void;
  setStorageSync?(entry: { key: string; data: unknown }): void;
  /** In the group's apps: a call to their own analytics. Older ones have only `reportAnalytics`. */
  callGavello?(name: string, data?: object): void;
  reportAnalytics?(name: string, data?: object): void;
}

declare global {
  interface Window {
    my?: MiniProgramHost;
  }
}
