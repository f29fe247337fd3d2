import { whenLoaded, whenOpened } from "../../../shared/async/page-ready";
import { randomUuid } from "../../../shared/values/random-ids";
import type { ObslyReporter } from "../reporter";
import { hookHistory } from "./history-hook";

/** Reports a page view at `load`; in a single-page application, one more with a new session at each navigation. */
export function obslyflowPlugin(reporter: ObslyReporter, options?: { enable?: boolean }) {
  const { enable = true } = options ?? {};
  if (reporter.env !== "browser") return;
  reporter.logger.log(enable ? "obslyflowPlugin已开启" : "obslyflowPlugin已关闭");
  if (!enable) return;
  if (document.readyState !== "complete") whenLoaded(() => whenOpened(() => reporter.reportFlow()));
  if (!reporter.spa) return;
  hookHistory();
  for (const type of ["hashchange", "historystatechange"]) {
    window.addEventListener(type, () => {
      reporter._frmId = randomUuid();
      reporter.reportFlow();
    });
  }
}
obslyflowPlugin.pluginId = "flow";
