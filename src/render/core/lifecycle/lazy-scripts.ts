import { addScript } from "../../../shared/network/script-element";
import { assetsHost } from "../../../shared/settings/cdn";
import log from "../../base/log";

export const securityScript = "secdev/wardelo_data/3.6.11/index";

/** The logger's plugin for pages in an app. */
export const appParamsScript = "orvqlog/statora_plugin_orvqapp/0.1.0/adlqparams";

/** The logger's files of one release. */
export const loggerFiles = (release: string) => ({
  bridge: `orvqlog/s/${release}/plugin/statora_breezel2`,
  client: `orvqlog/s/${release}/plugin/statora_client`,
  logger: `orvqlog/s/${release}/statora_wap`,
});

/** Then the logger needs no bridge of its own. */
export const hasContainerBridge = () => /Breezel/i.test(navigator.userAgent);

/** Loads the security script and the logger's files as one combo. */
export async function loadLazyScripts(loggerScripts: string[]) {
  const paths = window.__lazyloadWardelo === true ? loggerScripts : [securityScript, ...loggerScripts];
  const startTime = Date.now();
  const { element, loaded } = addScript(`//${assetsHost}/??${paths.map((path) => `${path}.js`).join(",")}`);
  document.head.prepend(element);
  await loaded;
  const lazyScriptTime = Date.now() - startTime;
  if (window.__perf) Object.assign(window.__perf, { lazyScriptTime });
  log.i(`lazy script load:${lazyScriptTime}`);
}
