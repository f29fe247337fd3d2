// Mini-programs run in other apps, which put this object on the page in place of a browser's own.

type Received = (answer: any) => void;

interface HostRequest {
  url: string;
  method: string;
  data?: unknown;
  dataType?: string;
  success?: Received;
  fail?: Received;
}

export interface MiniProgramHost {
  /** Its presence tells a mini-program from other pages. */
  alert?(options: object): void;
  getSystemInfoSync?(): { app?: string };
  /** In the payment app: sends gateway requests under the name "gatx". */
  call?(name: string, request: object, answered: Received): void;
  /** In all other apps: sends a gateway request and calls its `success` or `fail`. */
  sendGatx?(request: object): void;
  request?(request: HostRequest): void;
  httpRequest?(request: HostRequest): void;
}

declare global {
  interface Window {
    my?: MiniProgramHost;
  }
}
