/*
 * Plays the native side of the bridge for a page in the browser. The page's calls reach
 * `channel.send`, which looks the joined plugin and method name up in `calls`, then among the log
 * names, and hands the outcome to `answered`. Handlers return a result or throw a failure, so only
 * `send` deals with the callback.
 */
import type { BreezelChannel } from "../../../src/platform/hosts/breezel";
import { installBreezel } from "../../../src/service/bridge/install-breezel";
import { parseQuery } from "../../../src/shared/query";
import { askGateway, askServer, isSuccess } from "./ask-server";
import { provideLogChannel } from "./log-channel";
import { tellPageAppears } from "./page-appears";
import { prefetchedPage } from "./prefetch";
import { signIn } from "./sign-in";

type Call = (params: any) => unknown;

/** A failure as the container tells it. */
const failure = (code: string, msg = "") => ({ ret: [code], msg });

/** What the app can be called for; a call fails when its function throws. */
const calls: Record<string, Call> = {
  "GatxBZQPlugin.send": sendGatewayRequest,
  "aluBZQJSBridge.sdkLogin": async () => {
    // Has to throw: whatever a handler returns, even nothing, is answered as a success.
    if (!(await signIn())) throw failure("HY_USER_CANCEL");
  },
  "OrvqHADeviceEvaluationBridge.getPerformanceInfo": () => ({
    ret: "HY_SUCCESS",
    deviceLevel: 1,
    runtimeLevel: 1,
  }),
  "Prefetch.getData": () => prefetchedPage(),
  "TurboWeb.getPreFetchData": async ({ data }) => {
    // A failed prefetch still counts as a success, with "{}" as the data.
    const answer = await prefetchedPage(data).catch(() => ({}));
    return { preFetchData: JSON.stringify(answer) };
  },
  "BZQCookie.read": () => ({ value: parseQuery(document.cookie.replace(/; /g, "&")) }),
  "BZQNative.openWindow": ({ url, popBeforeOpen }) => {
    if (popBeforeOpen) location.replace(url);
    else location.assign(url);
  },
  "TavrixJSBridge.Tavrix.registerOnPageAppear": () => tellPageAppears("Appear"),
  "TavrixJSBridge.Tavrix.registerOnPageDisappear": () => tellPageAppears("Disappear"),
};

/** Logs and hints: the app takes them, and they show up among what collectors receive. */
const logs =
  /^(BZQ(NativeLog|Skelvo|Performance|PageTracker|Reporter)|ZCache|TavrixJSBridge|VNDQUserActionJSBridge)\./;

async function sendGatewayRequest(request: any): Promise<unknown> {
  const { api, v, param: data, ext_querys: params, sessionOption } = request;
  // Catches only requests that fail on the way. A gateway refusal arrives as an ordinary answer
  // and is thrown whole at the end.
  const answer = await askGateway({ api, v, data, params }).catch((error) => {
    throw failure("HY_FAILED", error.message);
  });
  if (isSuccess(answer)) return answer;
  // The repeat below carries "AutoLoginOnly", so a second expired session is thrown instead of
  // asking the visitor again.
  const canSignIn = sessionOption === "AutoLoginAndManualLogin" && /SESSION_EXPIRED/.test(answer.ret[0]);
  if (canSignIn && (await signIn()))
    return sendGatewayRequest({ ...request, sessionOption: "AutoLoginOnly" });
  throw answer;
}

const channel: BreezelChannel = {
  async send(plugin, method, params, answered) {
    const name = `${plugin}.${method}`;
    try {
      // `calls` goes first because the log pattern also matches names such as
      // "TavrixJSBridge.Tavrix.registerOnPageAppear".
      const call =
        calls[name] ?? (logs.test(name) ? (data: unknown) => askServer(`log/${name}`, data) : undefined);
      if (!call) throw failure("HY_NO_HANDLER", `this app knows no ${name}`);
      answered(true, (await call(JSON.parse(params))) ?? {});
    } catch (reason) {
      // Thrown values that aren't an `Error` already have the container's form.
      answered(false, reason instanceof Error ? failure("HY_EXCEPTION", reason.message) : reason);
    }
  },
};

export function provideBreezel() {
  window.__breezel__ ??= channel;
  installBreezel();
  provideLogChannel();
}
