import type { DeviceLevel } from "../../shared/apps/device-level";
import { withTimeout } from "../../shared/async/with-timeout";
import { globalScope, inNativeEngine, onServer } from "../../shared/runtime";
import { isTrue } from "../../shared/values/flags";
import type { AbilityContext, AbilityFunction } from "../engine/ability-context";
import { fetchEnvInfo } from "./container-environment";
import { getDeviceLevel, loadBridgeIfMissing } from "./device-level";
import { isHydrate, writeEnv } from "./write-env";

declare global {
  interface Window {
    /** Set while the page is prerendered: no rows are held back. */
    __ignoreFirstScreenLimit?: boolean;
    // Each of these two, and `__INIT_DATA`, says that the document came with the first screen's markup.
    __render_use_hydrate?: boolean;
    __ssrType?: string;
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

/** Where the builds of the step differ. `builds.ts` fills it in. */
export interface EnvBuild {
  ignoresFirstScreenLimit(): boolean;
  /** Device level and container environment are requested once for the life of the page, across resets. */
  caches?: boolean;
  /** On the server the device level is the renderer's. */
  takesServerLevel?: boolean;
  /** The live-streaming app rates devices for web pages too. */
  asksLiveApp?: boolean;
  skipsContainer?(options: EnvOptions): boolean;
  containerTimeoutMs?: number;
  onContainerFailure(context: AbilityContext, error: unknown): void;
}

/** The first screen doesn't wait longer for the device level. What follows still heeds it. */
const patienceMs = 1000;

/** The step stores where the page runs. What is known at once is in the store before its first `await`. */
export function createEnvStep(build: EnvBuild): AbilityFunction<EnvOptions> {
  let deviceLevel: DeviceLevel = "";
  let containerEnvironment: object | undefined;
  if (!onServer) loadBridgeIfMissing();

  async function storeDeviceLevel(context: AbilityContext) {
    const store = (level: DeviceLevel) => {
      deviceLevel = level;
      writeEnv(context, "deviceLevel", level);
    };
    if (onServer) store((build.takesServerLevel && globalScope.deviceLevel) || "");
    else if (deviceLevel && build.caches) store(deviceLevel);
    else await withTimeout(getDeviceLevel(!!build.asksLiveApp).then(store), patienceMs, () => {});
  }

  async function storeContainerEnvironment(context: AbilityContext, options: EnvOptions) {
    // Null counts as well.
    const isTavrix = typeof globalScope.__tavrix_environment__ === "object";
    writeEnv(context, "isTavrix", isTavrix);
    if (!isTavrix || build.skipsContainer?.(options)) return;
    try {
      if (!containerEnvironment || !build.caches) {
        containerEnvironment = await fetchEnvInfo({ timeout: build.containerTimeoutMs });
      }
      globalScope.__tavrixEnvConf__ = containerEnvironment;
      writeEnv(context, "tavrixConf", containerEnvironment);
    } catch (error) {
      build.onContainerFailure(context, error);
    }
  }

  return async function detectEnvironment(options) {
    storeBasics(this, build);
    await Promise.all([storeDeviceLevel(this), storeContainerEnvironment(this, options)]);
  };
}

function storeBasics(context: AbilityContext, build: EnvBuild) {
  const { __render_use_hydrate, __ssrType, __INIT_DATA } = globalScope;
  context.store.set("env", {
    isWeb: !onServer && !inNativeEngine,
    isNode: onServer,
    isApp: isTrue(globalScope.__inApp),
    isZcache: isTrue(globalScope.__isZcache),
    device: globalScope.__detectedDevice ?? "",
    deviceLevel: "",
    ignoreFirstScreenLimit: build.ignoresFirstScreenLimit(),
    [isHydrate]: __render_use_hydrate || __ssrType === "docSsr" || !!__INIT_DATA,
  });
  const userAgent = globalScope.navigator?.userAgent;
  if (userAgent) {
    writeEnv(context, "isIOS", /iphone|ipad|ipod/i.test(userAgent));
    writeEnv(context, "isAndroid", /Safari/.test(userAgent) && /Android[ /][\d.]+/.test(userAgent));
  }
}
