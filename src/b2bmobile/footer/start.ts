/*
 * Starts the footer on phones: finds the asset version, loads the styles and the A/B SDK side by
 * side, then sets up the popup queue, the app links and, on listed pages, push notifications.
 * Other scripts reach the results through globals on `window` and are told by two events on
 * `document`, each sent after its object is in place.
 */
import { element } from "../../shared/markup";
import { addScript } from "../../shared/network/script-element";
import { abTestSdkUrl, b2bStaticHost } from "../../shared/settings/b2b";
import { publishDownloadConfig } from "../app-links/landing";
import { isInAppContainer, spmKeys } from "../common/page";
import { chooseEvokeMode } from "./choose-mode";
import { type FooterPage, isPhone } from "./context";
import { attributeTwaInstall, checkInstalledApps } from "./installed-apps";
import { createPopupManager } from "./popup-manager";
import { offerPushOrInstall, showMessengerNotice } from "./push/chat-page";
import { installNotifier } from "./push/notifier";
import { recordFooter } from "./records";
import { toast } from "./widgets/messenger-notice";

function loadStyleSheet(href: string) {
  return new Promise((resolve, reject) => {
    const onerror = () => reject(new Error(`loadCssError:${href}`));
    document.head.append(element("link", { rel: "stylesheet", href, onload: resolve, onerror }));
  });
}

async function loadScript(url: string) {
  const script = addScript(url);
  await script.loaded;
  // The element has done its work once the script has run. After a failed load this line isn't
  // reached.
  script.element.remove();
}

/** Without its styles or the A/B SDK the footer stays away, and the page's links are plain links. */
export async function loadFooterAssets(page: FooterPage) {
  const version = window.__downloadConfig?.version || window.assestsVersion?.globalFooter || "";
  recordFooter("page", "assetsVersion", version);
  // The version is recorded before this check, so pages where the footer stays away are in the
  // records too.
  if (isInAppContainer() || !isPhone() || !version) return;
  // One failed load rejects the whole, and the footer isn't set up. An SDK that is already on the
  // page counts as loaded.
  await Promise.all([
    loadStyleSheet(`//${b2bStaticHost}/@g/msite/global-footer/${version}/index.css`),
    window.Splittra ?? loadScript(abTestSdkUrl),
  ]);
  initGlobalFooter(page);
}

const announce = (name: string) => document.dispatchEvent(new Event(name, { bubbles: true }));

function publishSettings() {
  publishDownloadConfig();
  window.__oneTapLoginConfig = {
    needThirdType: ["google"],
    needRedirect: ["need_reg_and_bind", "login_need_check"],
    blackPageList: ["a2706.8162073"],
    showStep: { newUser: 2, olderUser: 2 },
  };
  window.__chromePush = { whitePageList: [spmKeys.chat] };
}

function initGlobalFooter(page: FooterPage) {
  if (window.globalFooterIsInit) return;
  // Set before the other steps, so a second call returns even if one of them has thrown.
  window.globalFooterIsInit = true;
  checkInstalledApps();
  publishSettings();
  attributeTwaInstall(page);
  window.PopupManager = createPopupManager();
  announce("POPUP_MANAGER_READY");
  // Not awaited: the rest of the setup goes on while the mode is being chosen, and a failure is
  // just logged.
  chooseEvokeMode(page).catch(console.error);

  if (location.pathname === "/pxoHistory") {
    window.__MessengerNotice = showMessengerNotice;
    window.toast = toast;
  }
  window.__PushAndPwaSdk = () => offerPushOrInstall(page);
  // `publishSettings` has to run before this, since it puts the list on the window.
  if (window.__chromePush?.whitePageList.includes(page.pageSpmKey)) {
    installNotifier(page);
    announce("NOTIFICATION_IS_ARRANGED");
  }
}
