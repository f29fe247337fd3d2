import { whenLoaded } from "../../shared/async/page-ready";
import { publishDownloadConfig } from "../app-links/landing";
import { downloadLogKey } from "../common/log";
import { callApp } from "./call-app";
import { config, getMergeConfig, setConfig } from "./config";
import { autoEvoke, evokeByLinks } from "./entry-points";
import { beginInit, endInit, fire, on } from "./lifecycle";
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

function init(options?: Partial<EvokeConfig>) {
  recordEvoke({ key: downloadLogKey, action: "init" });
  if (window.callAppHasInit) return;
  setConfig(options);
  publishDownloadConfig(furtherDialogPages);
  beginInit();
  for (const plugin of plugins) plugin(gourd);
  fire("start", config);
  fire("precheck", config);
  if (window.$gourdConfig?.block) {
    console.log("=======白名单检测不通过=======");
    return endInit({ isBlocked: true });
  }
  fire("ready", config);
  endInit({ isBlocked: false });
  window.callAppHasInit = true;

  const auto = config.wap_auto_evoke;
  if (!auto.enabled) return;
  // The strategy may come after the load event.
  if (auto.executionTime === "AFTER_DOM_LOADED") whenLoaded(() => autoEvoke(gourd, auto));
  else autoEvoke(gourd, auto);
}

export const gourd: Gourd = { init, getMergeConfig, setConfig, on, callApp };
