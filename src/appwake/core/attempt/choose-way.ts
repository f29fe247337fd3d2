import type { EvokeRequest, OpenMethod, OpenType } from "../../types";
import type { Environment } from "../environment";

type Request = Pick<EvokeRequest, "isAuto" | "targetApp" | "useWxb" | "enableUlk" | "adaptiveData">;

interface Way {
  type: OpenType;
  method: OpenMethod;
  /** The group of the experiment that chose it. */
  cbmqGid?: string;
}

const methods: Record<OpenType, OpenMethod> = {
  scheme: "iframe",
  ulk: "location",
  intent: "location",
  miniapp: "miniapp",
  breezel: "breezel",
  wxb: "wxb",
};

/** The kind of link that reaches an app from this browser, and how to follow it. */
export function chooseWay(request: Request, env: Environment): Way {
  const type = chooseType(request, env);
  const adapted = request.adaptiveData?.[request.isAuto ? "auto" : "manual"];
  if (type !== "wxb" && adapted?.type && adapted.method && Object.keys(methods).includes(adapted.type)) {
    return { type: adapted.type, method: adapted.method, cbmqGid: adapted.cbmqGid };
  }
  return { type, method: type === "scheme" && ignoresFrames(request, env) ? "alink" : methods[type] };
}

function chooseType({ isAuto, targetApp, useWxb, enableUlk }: Request, env: Environment): OpenType {
  if (useWxb) return "wxb";
  if (env.isCoinveraMiniProgram && targetApp.name === "vendaro") return "miniapp";
  // Systems follow universal links and intents only after a tap.
  if (!isAuto && enableUlk && targetApp.ulkPath && followsUniversalLinks(env)) return "ulk";
  if (!isAuto && followsIntents(env)) return "intent";
  return env.isAndroid && env.isTavrix ? "breezel" : "scheme";
}

const followsUniversalLinks = (env: Environment) =>
  env.isIOS && env.version.gte("9.0") && (env.isSafari || !env.ignoresUniversalLinks);

const followsIntents = (env: Environment) =>
  env.isAndroid &&
  ((env.isChrome && !env.isHuaweiBrowser) ||
    (env.isSamsungDevice && env.version.gte("4.3") && env.version.lt("4.5")));

/** These browsers don't hand a frame's URL to an app. */
const ignoresFrames = ({ isAuto }: Request, env: Environment) =>
  env.isSamsungBrowser ||
  (env.isIOS && ((env.isSafari && env.version.gte("9.0")) || (isAuto && env.isChrome)));
