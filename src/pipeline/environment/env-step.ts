import type { DeviceLevel } from "../../shared/device-level";
import { asRecord, asString } from "../../shared/objects";
import { globalScope, inNativeEngine } from "../../shared/runtime";
import type { AbilityContext } from "../engine/ability-context";
import { pushTubeError } from "../shared/tube-error";
import { fetchEnvInfo } from "./container-environment";
import { getDeviceLevel, loadBridgeIfMissing } from "./device-level";
import { isHydrate, writeEnv } from "./write-env";

declare global {
  interface Window {
    /** Set while the page is prerendered: no rows are held back. */
    __ignoreFirstScreenLimit?: boolean;
    // Each of these three says that the document came with the first screen's markup.
    __render_use_hydrate?: boolean;
    __ssrType?: string;
    __INIT_DATA?: unknown;
    /** Only in the server renderer. */
    deviceLevel?: DeviceLevel;
    /** The same object as `env.tavrixConf`. */
    __tavrixEnvConf__?: object;
  }
}

interface EnvOptions {
  /** False: the environment of the container Tavrix is not requested. */
  inHckj?: boolean;
}

const isServer = typeof window === "undefined" && !inNativeEngine;

// Cached for the life of the page, across resets.
let deviceLevel: DeviceLevel = "";
let containerEnvironment: object | undefined;

if (!isServer) loadBridgeIfMissing();

/** Stores where the page runs. What is known at once is in the store before the first `await`. */
export default async function detectEnvironment(this: AbilityContext, options: EnvOptions) {
  const { __render_use_hydrate, __ssrType, __INIT_DATA } = globalScope;
  this.store.set("env", {
    isWeb: !isServer && !inNativeEngine,
    isNode: isServer,
    isApp: String(globalScope.__inApp) === "true",
    isZcache: String(globalScope.__isZcache) === "true",
    device: globalScope.__detectedDevice ?? "",
    ignoreFirstScreenLimit: !!globalScope.__ignoreFirstScreenLimit,
    [isHydrate]: __render_use_hydrate || __ssrType === "docSsr" || !!__INIT_DATA,
  });
  const userAgent = globalScope.navigator?.userAgent;
  if (userAgent) {
    writeEnv(this, "isIOS", /iphone|ipad|ipod/i.test(userAgent));
    writeEnv(this, "isAndroid", /Safari/.test(userAgent) && /Android[ /][\d.]+/.test(userAgent));
  }
  await Promise.all([storeDeviceLevel(this), storeContainerEnvironment(this, options)]);
}

async function storeDeviceLevel(context: AbilityContext) {
  if (isServer) deviceLevel = globalScope.deviceLevel ?? "";
  else deviceLevel ||= await getDeviceLevel();
  writeEnv(context, "deviceLevel", deviceLevel);
}

async function storeContainerEnvironment(context: AbilityContext, { inHckj }: EnvOptions) {
  // Null counts as well.
  const isTavrix = typeof globalScope.__tavrix_environment__ === "object";
  writeEnv(context, "isTavrix", isTavrix);
  if (!isTavrix || inHckj === false || isPopup() || hasPresetManifest()) return;
  try {
    containerEnvironment ??= await fetchEnvInfo();
    globalScope.__tavrixEnvConf__ = containerEnvironment;
    writeEnv(context, "tavrixConf", containerEnvironment);
  } catch (error) {
    const code = "tubes_env-ability_fetchTavrixEnvFailed";
    pushTubeError({ code, message: asString(asRecord(error).message) || code });
    context.log?.("fetchTAVRIXEnv:failed", error);
  }
}

const isPopup = () => /tavrixpopup/i.test(globalScope.navigator?.userAgent);

function hasPresetManifest() {
  const { manifestPreset, manifestUrl } = globalScope.tavrix?.environment ?? {};
  return manifestPreset === true || String(manifestUrl).includes("tavrix_manifest=default");
}
