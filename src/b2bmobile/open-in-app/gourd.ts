/*
 * Builds the `$gourd` object around one configuration held in a closure, which `setConfig`
 * replaces and `getMergeConfig` overlays for a single call. `init` registers the plugins, fires
 * the start-up events they listen to, and may then make the automatic attempt. `callApp` shares
 * the same configuration and lifecycle, and refuses to work until `init` has got through.
 */
import { whenLoaded } from "../../shared/async/page-ready";
import { publishDownloadConfig } from "../app-links/landing";
import { downloadLogKey } from "../common/log";
import { createCallApp } from "./call-app";
import { defaultConfig } from "./config";
import { autoEvoke, evokeByLinks } from "./entry-points";
import type { GourdEnv } from "./environment";
import { createLifecycle } from "./lifecycle";
import { recordEvoke, tracker } from "./tracker";
import type { EvokeConfig, Gourd, Plugin } from "./types";
import { evokeBottomButton, evokeButton, iosShowDefaultBanner } from "./widgets/buttons";
import { evokeDialog } from "./widgets/dialog";
import { furtherDialogPages } from "./widgets/dialog-rule";

const plugins: Plugin[] = [
  evokeByLinks,
  tracker,
  iosShowDefaultBanner,
  evokeDialog,
  evokeButton,
  evokeBottomButton,
];

/** Makes `$gourd`, with the page's one configuration. */
export function createGourd(page: GourdEnv): Gourd {
  let config = defaultConfig(page.loadId);
  const { beginInit, endInit, fire, on } = createLifecycle();

  // Overlays are shallow: a widget's record replaces the one before it whole.
  const getMergeConfig: Gourd["getMergeConfig"] = (options) => ({ ...config, ...options });
  const setConfig: Gourd["setConfig"] = (options) => {
    config = getMergeConfig(options);
  };

  function init(options?: Partial<EvokeConfig>) {
    recordEvoke(gourd, { key: downloadLogKey, action: "init" });
    // The record above comes first, so a repeated `init` is still logged but does nothing else.
    if (window.callAppHasInit) return;
    setConfig(options);
    publishDownloadConfig(furtherDialogPages);
    beginInit();
    // Plugins must register after `beginInit`, which empties the handler lists, and before the
    // events they wait for.
    for (const plugin of plugins) plugin(gourd, page);
    fire("start", config);
    fire("precheck", config);
    if (window.$gourdConfig?.block) {
      console.log("=======白名单检测不通过=======");
      // `callAppHasInit` stays unset, so a later `init` can run in full.
      return endInit({ isBlocked: true });
    }
    fire("ready", config);
    endInit({ isBlocked: false });
    window.callAppHasInit = true;

    // Read after the events, so a handler's `setConfig` still counts. An empty record replaces the
    // default and switches the attempt off.
    const auto = config.wap_auto_evoke;
    if (!auto.enabled) return;
    // The strategy may come after the load event.
    if (auto.executionTime === "AFTER_DOM_LOADED") whenLoaded(() => autoEvoke(gourd, auto));
    else autoEvoke(gourd, auto);
  }

  const callApp = createCallApp(page, { getMergeConfig, setConfig, fire });
  const gourd: Gourd = { init, getMergeConfig, setConfig, on, callApp };
  return gourd;
}
