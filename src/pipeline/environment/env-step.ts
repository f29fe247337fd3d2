import { inNativeEngine, globalScope as page } from "../../shared/runtime";
import type { AbilityContext } from "../engine/ability-context";
import { pushTubeError } from "../shared/tube-error";
import { fetchEnvInfo } from "./container-environment";
import { getDeviceLevel } from "./device-level";
import { isHydrate, writeEnv } from "./write-env";

interface EnvOptions {
  /** False: the container Tavrix is not asked for its environment. */
  inHckj?: boolean;
}

const isOn = (flag: unknown) => String(flag) === "true";

// Both are asked for once a page, however often the page starts over.
let deviceLevel = "";
let containerEnvironment: object | undefined;

/** Writes down where the page runs. What can be told at once stands in the store before the first wait. */
export default async function (this: AbilityContext, { inHckj = true }: EnvOptions) {
  const isServer = typeof window === "undefined" && !inNativeEngine;
  this.store.set("env", {});
  const write = (key: string, value: unknown) => writeEnv(this, key, value);

  write("isWeb", !isServer && !inNativeEngine);
  write("isNode", isServer);
  write("isApp", isOn(page.__inApp));
  write("isZcache", isOn(page.__isZcache));
  write("device", page.__detectedDevice ?? "");
  write("ignoreFirstScreenLimit", !!page.__ignoreFirstScreenLimit);
  write(isHydrate, page.__render_use_hydrate || page.__ssrType === "docSsr" || !!page.__INIT_DATA);
  const userAgent = page.navigator?.userAgent;
  if (userAgent) {
    write("isIOS", /iphone|ipad|ipod/i.test(userAgent));
    write("isAndroid", /Safari/.test(userAgent) && /Android[ /][\d.]+/.test(userAgent));
  }

  const findDeviceLevel = async () => {
    if (isServer) return write("deviceLevel", page.deviceLevel ?? "");
    deviceLevel ||= await getDeviceLevel();
    write("deviceLevel", deviceLevel);
  };

  const findContainerEnvironment = async () => {
    const isTavrix = typeof page.__tavrix_environment__ === "object";
    write("isTavrix", isTavrix);
    if (!isTavrix || inHckj === false || isPopup(userAgent) || hasPresetManifest()) return;
    try {
      containerEnvironment ??= await fetchEnvInfo();
      page.__tavrixEnvConf__ = containerEnvironment;
      write("tavrixConf", containerEnvironment);
    } catch (error) {
      const code = "tubes_env-ability_fetchTavrixEnvFailed";
      pushTubeError({ code, message: (error as Error)?.message || code });
      this.log?.("fetchTAVRIXEnv:failed", error);
    }
  };

  await Promise.all([findDeviceLevel(), findContainerEnvironment()]);
}

const isPopup = (userAgent = "") => userAgent.toLowerCase().includes("tavrixpopup");

function hasPresetManifest() {
  const { manifestPreset, manifestUrl } = page.tavrix?.environment ?? {};
  return manifestPreset === true || String(manifestUrl).includes("tavrix_manifest=default");
}
