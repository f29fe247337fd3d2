import { element } from "../../../shared/markup";
import { globalsByName } from "../../../shared/runtime";
import { analysisPluginCdn } from "../../../shared/settings/experience-sdk";
import type { ExperienceSdk } from "../core/contract";
import { CrossDomainStorage } from "./client";

const flagKey = "vuz-plugin-adata-open";
const defaultVersion = "1.0.24";
const moduleId = "@orvq/vuz-tracker-plugin-adata/load";

/** Loads the analysis plugin for those who have switched it on in the storage frame, once the page has a `pid`. */
export function loadAnalysisPluginOnRequest(sdk: ExperienceSdk) {
  const { setConfig } = sdk;
  const checkingSetConfig = sdk.after(setConfig, check);
  let storage: CrossDomainStorage | undefined;
  let isLoaded = false;

  function check() {
    if (isLoaded || !sdk.getConfig("pid")) return;
    storage ??= new CrossDomainStorage();
    storage.getItem(flagKey).then(onFlag, () => {});
  }

  function onFlag(flag: unknown) {
    if (!flag || isLoaded) return;
    isLoaded = true;
    // Unless the page has put a hook of its own around it.
    if (sdk.setConfig === checkingSetConfig) sdk.setConfig = setConfig;
    loadPlugin(typeof flag === "string" && /^\d+(\.\d+)*$/.test(flag) ? flag : defaultVersion);
  }

  if (sdk.getConfig("pid")) check();
  else sdk.setConfig = checkingSetConfig;
}

function loadPlugin(version: string) {
  const src = `${analysisPluginCdn}/vuz/tracker-plugin-adata/${version}/load.js`;
  (document.body ?? document.documentElement).append(
    element("script", { charset: "utf-8", src, onload: takeFromLoader }),
  );
}

/** Where the page has an AMD loader, the plugin registers with that instead of setting its global. */
function takeFromLoader() {
  const { define, require } = globalsByName;
  if (typeof define !== "function" || !("amd" in define) || typeof require !== "function") return;
  require([moduleId], (plugin: unknown) => {
    globalsByName.VUZPluginAdata = plugin;
  });
}
