/*
 * Sends gateway requests through a native engine, preferring its gateway module and using the
 * bridge module otherwise. The modules are looked up when the sender is created, and the function
 * it returns picks the route on each request. Both routes write into the params they are given. On
 * the gateway route the callback that is used settles the promise and ret sets the retType; on the
 * bridge route the answer itself decides.
 */
import { engineModule } from "../../platform/hosts/native-engine";
import type { Received } from "../gateway/types";
import { RESPONSE_TYPE } from "./failure";
import type { WrapperParams } from "./gateway-call";

interface GatewayModule {
  request?(params: WrapperParams, success: Received, failure: Received): void;
}

interface BridgeModule {
  call(request: { class: string; method: string; data: WrapperParams }, answered: Received): void;
}

/** Sends requests over the native engine's modules, which are looked up once. */
export function nativeEngineSender() {
  const gateway = find<GatewayModule>("gatx", "Gatx");
  const bridge = find<BridgeModule>("breezel", "Breezel");
  return (params: WrapperParams): Promise<any> => {
    if (gateway?.request) return sendOverGateway(gateway, params);
    if (bridge) return sendOverBridge(bridge, params);
    return Promise.reject("Breezel & Gatx require error");
  };
}

function find<Module>(name: string, title: string) {
  try {
    // A lookup that throws leaves a warning and gives undefined, which the sender takes as a
    // missing module.
    return engineModule<Module | undefined>(name);
  } catch {
    console.warn(`${title} require error`);
  }
}

function sendOverGateway(gateway: GatewayModule, params: WrapperParams) {
  return new Promise((resolve, reject) => {
    const { dataType, timeout = 20000 } = params;
    // Changes the caller's params: "originaljsonp" becomes "originaljson".
    if (dataType === "jsonp" || dataType === "originaljsonp")
      params.dataType = dataType.replace("jsonp", "json");
    const giveUp = () => reject({ ret: ["TIMEOUT::接口超时"], retType: RESPONSE_TYPE.ERROR });
    const timer = setTimeout(giveUp, Number(timeout));
    const receive = (received: unknown) => {
      clearTimeout(timer);
      // Object() turns null or undefined into an empty object, so that retType can be set; an
      // object stays the same one.
      const answer = Object(received);
      answer.retType = classify(answer.ret);
      return answer;
    };
    gateway.request!(
      params,
      (received) => {
        const answer = receive(received);
        // A timeout can also arrive through the success callback. The timer is already cleared by
        // then, so the rejection is made here.
        if (answer.MP_TIME_OUT) giveUp();
        else resolve(answer);
      },
      (received) => reject(receive(received)),
    );
  });
}

function classify(ret: unknown) {
  // A list is joined into one string, so a code is found in any entry. SUCCESS is looked for first
  // and wins over the others.
  const codes = String(ret);
  if (codes.includes("SUCCESS")) return RESPONSE_TYPE.SUCCESS;
  if (/TOKEN_(EMPTY|EXOIRED)/.test(codes)) return RESPONSE_TYPE.TOKEN_EXPIRED;
  if (/SESSION_EXPIRED|SID_INVALID|AUTH_REJECT|NEED_LOGIN/.test(codes)) return RESPONSE_TYPE.SESSION_EXPIRED;
  return RESPONSE_TYPE.ERROR;
}

async function sendOverBridge(bridge: BridgeModule, params: WrapperParams) {
  // Empty data leaves an existing param in place.
  params.param = params.data || params.param;
  if (params.type === "POST") params.post = "1";
  const received = await new Promise<any>((resolve) => {
    bridge.call({ class: "GatxBZQPlugin", method: "send", data: params }, resolve);
  });
  const answer = typeof received === "string" ? JSON.parse(received) : received;
  if (answer?.retType === RESPONSE_TYPE.SUCCESS || String(answer?.ret?.[0]).includes("SUCCESS"))
    return answer;
  throw answer;
}
