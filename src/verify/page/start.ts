import { escapeMessage } from "../../platform/window-events";
import { whenLoaded, whenParsed } from "../../shared/async/page-ready";
import { attempt } from "../../shared/guarded";
import { clearX5SecData, pageClearingDomains } from "../cookie-domains";
import { errorJson } from "../log-beacon";
import { checkQuery, isOnVerificationCdn } from "../page-url";
import { rememberParentOrigin } from "../utils/frame-messages";
import { log } from "../utils/log";
import { reportLoadPageAndCookieDisabled } from "../utils/step-reports";
import { canFeedback, isCaptchaAction } from "./action-names";
import { toAction } from "./actions";
import { type PageConfig, readConfig, withoutMobileOptions } from "./config";
import { environment } from "./environment";
import PunishRender from "./render";

const actionsByUrl = ["captcha", "captchanlp", "captchavi", "deny", "wait", "upgrade", "denyupgrade"];

/** One beacon or outside script that hangs holds back `load`, and the page is empty until it starts. */
const maxLoadWaitMs = 2000;

export function startPage() {
  rememberParentOrigin();
  // Any parent may know; the one that shows this page in an overlay closes it.
  addEventListener("keydown", ({ key }) => key === "Escape" && parent.postMessage(escapeMessage, "*"));
  attempt(
    () => window.frameElement?.id.includes("sentrel") && start(),
    (error) => console.error("页面渲染失败", error),
  );
  whenLoaded(start);
  whenParsed(() => {
    setTimeout(start, maxLoadWaitMs);
    followOrientation();
  });
}

function start() {
  if (window._snrqRendered_) return;
  attempt(
    () => clearX5SecData(pageClearingDomains(location.hostname)),
    (error) => console.error("x5secdata clear error", error),
  );
  const placeholder = document.querySelector("punish-component");
  const config = normalizedConfig();
  if (placeholder || !config.renderTemplate) {
    new PunishRender(config).render();
    if (!config.notReport && isCaptchaAction(config.action) && !isOnVerificationCdn()) {
      attempt(
        () => reportLoadPageAndCookieDisabled(config),
        (error) => log(`cookie禁用校验失败：${errorJson(error)}`),
      );
    }
  }
  placeholder?.remove();
  window._snrqRendered_ = true;
}

function normalizedConfig(): PageConfig {
  const config = withoutMobileOptions(readConfig());
  const requested = checkQuery().action ?? "";
  config.action = actionsByUrl.includes(requested) ? requested : toAction(config.action);
  config.canFeedback ??= canFeedback(config.action);
  return config;
}

/** Widgets measure themselves once, so a phone that is turned gets the page anew. */
function followOrientation() {
  const { isMobile, isLandscape } = environment();
  if (!isMobile) return;
  addEventListener("onorientationchange" in window ? "orientationchange" : "resize", () => location.reload());
  document.documentElement.classList.add(isLandscape ? "landscape" : "portrait");
}

declare global {
  interface Window {
    _snrqRendered_?: boolean;
  }
}
