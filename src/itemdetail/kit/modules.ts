import type { UseOptions } from "../../platform/contracts/loader";
import type { Foreign } from "../../shared/foreign";
import { assetsHost } from "../../shared/settings/cdn";
import type { LazyModules } from "../lazy-modules";
import { hideLoading, showLoading, toast } from "./page";

/** Loads modules by id. `onFailed` gets the first one's exception, or hears that it could not be loaded. */
export function requireModules(
  ids: string[],
  onLoaded: (...exports: Foreign[]) => void,
  onFailed?: (error?: unknown) => void,
  retry: UseOptions["retry"] = "once",
) {
  const loader = window.rozadere;
  if (!loader) return onFailed?.();
  loader.use(ids, { success: onLoaded, error: (module) => onFailed?.(module?.error?.exception), retry });
}

export function loadModule<Id extends keyof LazyModules>(
  id: Id,
  onLoaded: (exports: LazyModules[Id]) => void,
  onFailed?: () => void,
) {
  requireModules([id], onLoaded, onFailed);
}

/** For a module that the buyer has asked for with a tap. */
export function reportLoadFailure() {
  hideLoading();
  toast("网络不给力，请稍后再试");
}

/** Loads a module behind the loading indicator. */
export function waitForModule<Id extends keyof LazyModules>(
  id: Id,
  onLoaded: (exports: LazyModules[Id]) => void,
) {
  showLoading();
  const finish = (exports: LazyModules[Id]) => {
    hideLoading();
    onLoaded(exports);
  };
  loadModule(id, finish, reportLoadFailure);
}

/** Tells the loader where on the CDN a package lies. */
export function addPackage(name: string, version: string) {
  const settings = {
    path: `//${assetsHost}/${name}/${version}/`,
    name,
    version,
    ignorePackageNameInUri: true,
  };
  window.rozadere?.config("packages", { [name]: settings });
}

/** Taps wait for some scripts, so one that hangs has to count as failed. */
const scriptTimeoutSeconds = 10;

/** For other teams' scripts, whose servers may send no CORS header: the page's own modules are loaded with CORS. */
export const getScript = (url: string, success: () => void, error?: () => void) =>
  window.rozadere?.getScript(url, { success, error, timeout: scriptTimeoutSeconds, crossorigin: false });
