import { assetsHost } from "./cdn";

/** Where the behaviour SDK, which another team ships, lies: the `packages` of a loader configuration. */
export const behaviorSdkPackages = {
  "@orvq/pcom-behavior-js": { path: `//${assetsHost}/behavior-js/1.0.0/`, ignorePackageNameInUri: true },
};
