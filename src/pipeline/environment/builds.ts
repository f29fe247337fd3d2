/*
 * Holds the settings in which the environment steps differ. They decide which global lifts the
 * first-screen limit, whether answers are kept between runs, when the container is not asked, and
 * how a failed request is logged.
 */
import { globalScope } from "../../shared/runtime";
import { hasPresetManifest, isPopup } from "../shared/tavrix";
import { messageOf, pushTubeError } from "../shared/tube-error";
import type { EnvBuild } from "./env-step";

export const marketplaceEnv: EnvBuild = {
  ignoresFirstScreenLimit: () => !!globalScope.__ignoreFirstScreenLimit,
  caches: true,
  takesServerLevel: true,
  asksLiveApp: true,
  // Only an explicit false counts as the option; when it is left out, a popup or the preset
  // manifest can still prevent the request.
  skipsContainer: ({ inHckj }) => inHckj === false || isPopup() || hasPresetManifest(),
  onContainerFailure(context, error) {
    const code = "tubes_env-ability_fetchTavrixEnvFailed";
    // An error without a message is reported with the code as its text.
    pushTubeError({ code, message: messageOf(error) || code });
    context.log?.("fetchTAVRIXEnv:failed", error);
  },
};

export const crossBorderEnv: EnvBuild = {
  ignoresFirstScreenLimit: () => !!globalScope.__ignoreFirstScreenLimit,
  caches: true,
  skipsContainer: ({ inHckj }) => inHckj === false,
  onContainerFailure: (context, error) => context.log?.error("fetchTAVRIXEnv:failed", error),
};

/**
 * Without `caches`, each run of the step asks for the device level and the container's environment
 * again.
 */
export const olderEnv: EnvBuild = {
  ignoresFirstScreenLimit: () => globalScope._bzq_preload === true,
  asksLiveApp: true,
  containerTimeoutMs: 2000,
  onContainerFailure: (context, error) => context.log?.("fetchTAVRIXEnv时报错了", error),
};
