// Handing the visitor over to the marketplace's app, or to the mini-program around the page.
import type { MiniProgramHost } from "../../platform/hosts/mini-program";
import { webViewBridgeUrl } from "../../shared/settings/item-detail";
import { getScript } from "./modules";
import { pageApp } from "./page";

/** What the smart banner needs to open this page in the app. */
export const callUpOptions = (linkKey = "vendaro") => ({
  type: "func",
  bizKey: "vendaro",
  linkKey,
  href: location.href,
  pageType: "mallDetail",
});

export function callUpApp() {
  pageApp().onSmartbanner((loader) => loader.getInstance?.(callUpOptions()).redirect(true));
}

/** Without a host where its bridge script can't be loaded. */
export function withMiniProgram(callback: (my?: MiniProgramHost) => void) {
  const finish = () => callback(window.my);
  if (window.my) finish();
  else getScript(webViewBridgeUrl, finish, finish);
}
