/*
 * Gives the page a `my` object like a mini-program's, whose gateway calls and messages go through
 * the dev server, while `request` fetches straight from the page.
 */
import { callGateway, isSuccess, postToServer } from "./app-server.ts";

type Callback = (result: unknown) => void;

interface Callbacks {
  success?: Callback;
  fail?: Callback;
}

interface GatewayParams {
  apiName: string;
  apiVersion?: string;
  data?: unknown;
}

const send = ({ apiName: api, apiVersion: v, data }: GatewayParams) => callGateway({ api, v, data });

/**
 * `fail` hears of network errors; a 404 still goes to `success`, because fetch resolves for it.
 */
function request({ url, method, success, fail }: Callbacks & { url: string; method?: string }) {
  fetch(url, { method })
    .then((response) => response.text())
    .then((data) => success?.({ data }), fail);
}

const my = {
  alert: ({ content }: { content?: string }) => alert(content),
  getSystemInfoSync: () => ({ app: "coinvera" }),
  // Hands over the response whatever its outcome, unlike `sendGatx`, which picks the callback by
  // it.
  async call(_name: string, params: GatewayParams, onResult: Callback) {
    onResult(await send(params));
  },
  async sendGatx({ success, fail, ...params }: GatewayParams & Callbacks) {
    const response = await send(params);
    (isSuccess(response) ? success : fail)?.(response);
  },
  request,
  httpRequest: request,
  // What a web view tells its mini-program shows among the records.
  postMessage: (message: unknown) => void postToServer("log/my.postMessage", message),
  navigateBack: () => void postToServer("log/my.navigateBack"),
};

/**
 * A `my` that is already there stays.
 */
export function install() {
  if (!("my" in window)) Object.assign(window, { my });
}
