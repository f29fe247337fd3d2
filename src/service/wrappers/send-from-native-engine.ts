/*
 * Carries gateway requests over whichever module the native engine offers: the gateway module if
 * it has a request method, else the bridge. Lookups happen when the sender is created, and the
 * route is chosen for each request. Over the gateway, the callback that the engine uses decides
 * the outcome, and classify only adds a retType. Over the bridge there is a single callback, so
 * the response's own content decides. Both routes modify the params they receive.
 */
import { engineModule } from "../../platform/hosts/native-engine";
import { attempt } from "../../shared/guarded";
import { asArray, asRecord, type UnknownRecord } from "../../shared/values/objects";
import {
  defaultTimeoutMs,
  hasCode,
  RESPONSE_TYPE,
  sessionExpired,
  successCode,
  timeoutResult,
  tokenRefused,
} from "../gateway/results";
import type { WrapperParams } from "./types";

type ResponseCallback = (response: unknown) => void;

interface GatewayModule {
  request(params: WrapperParams, onSuccess: ResponseCallback, onFailure: ResponseCallback): void;
}

interface BridgeModule {
  call(request: { class: string; method: string; data: WrapperParams }, onDone: ResponseCallback): void;
}

/** Sends requests over the native engine's modules, which are looked up once. */
export function nativeEngineSender() {
  const gateway = findModule<GatewayModule>("gatx", "Gatx require error");
  const bridge = findModule<BridgeModule>("breezel", "Breezel require error");
  return (params: WrapperParams): Promise<unknown> => {
    if (gateway?.request) return sendOverGateway(gateway, params);
    if (bridge) return sendOverBridge(bridge, params);
    return Promise.reject("Breezel & Gatx require error");
  };
}

/**
 * A failed lookup only warns and leaves the module undefined; the request rejects later, if the
 * other module is missing as well.
 */
const findModule = <Module>(name: string, warning: string) =>
  attempt(
    () => engineModule<Module>(name),
    () => console.warn(warning),
  );

function sendOverGateway(gateway: GatewayModule, params: WrapperParams) {
  return new Promise((resolve, reject) => {
    const { dataType, timeout = defaultTimeoutMs } = params;
    // The engine takes JSON where pages use JSONP: "originaljsonp" becomes "originaljson", in the
    // caller's own params.
    if (dataType === "jsonp" || dataType === "originaljsonp") {
      params.dataType = dataType.replace("jsonp", "json");
    }
    // Serves both the timer and the engine's own timeout, so that callers see one shape. Once the
    // promise is settled, a later call changes nothing.
    const onTimeout = () => reject({ ret: [timeoutResult], retType: RESPONSE_TYPE.ERROR });
    const timer = setTimeout(onTimeout, Number(timeout));
    const receive = (received: unknown) => {
      // Any response stops the timer, whichever callback brings it.
      clearTimeout(timer);
      const response = asRecord(received);
      response.retType = classify(response);
      return response;
    };
    gateway.request(
      params,
      (received) => {
        const response = receive(received);
        // The engine reports its own timeout through the success callback.
        if (response.MP_TIME_OUT) onTimeout();
        else resolve(response);
      },
      (received) => reject(receive(received)),
    );
  });
}

/**
 * The first match wins, so success comes before the refusals. A result that fits none of them,
 * such as FAIL_SYS_USER_VALIDATE::x, becomes ERROR.
 */
function classify(response: UnknownRecord) {
  if (hasCode(response, successCode)) return RESPONSE_TYPE.SUCCESS;
  if (hasCode(response, tokenRefused)) return RESPONSE_TYPE.TOKEN_EXPIRED;
  if (hasCode(response, sessionExpired)) return RESPONSE_TYPE.SESSION_EXPIRED;
  return RESPONSE_TYPE.ERROR;
}

async function sendOverBridge(bridge: BridgeModule, params: WrapperParams) {
  // An existing param survives only if data is missing or falsy.
  params.param = params.data || params.param;
  if (params.type === "POST") params.post = "1";
  const received = await new Promise<unknown>((resolve) => {
    bridge.call({ class: "GatxBZQPlugin", method: "send", data: params }, resolve);
  });
  // The bridge may respond with JSON text. Text that can't be parsed rejects with a SyntaxError.
  const response: unknown = typeof received === "string" ? JSON.parse(received) : received;
  const { retType, ret } = asRecord(response);
  // A retType of SUCCESS is enough without any ret. Otherwise only the first result is tested, and
  // whatever doesn't pass is thrown as the parsed response, even null.
  if (retType === RESPONSE_TYPE.SUCCESS || successCode.test(String(asArray(ret)[0]))) return response;
  throw response;
}
