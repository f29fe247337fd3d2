/*
 * Loads Facebook's script, asks it for the visitor's login status and fills the panel to match, so
 * that the panel is prepared before its turn comes. `init` must run before `show`, which waits for
 * the readiness kept in this module. A tap on the account card and a login through the kit's
 * button both end in the same step, which sends the stored token to the site and hides the panel.
 */
import { addScript } from "../../../shared/network/script-element";
import { facebookAppId, facebookKitHost } from "../../../shared/settings/b2b";
import { secureScheme } from "../../../shared/settings/url-parts";
import { ageMs, localStore } from "../../../shared/storage";
import { asRecord } from "../../../shared/values/objects";
import { addAccountCard, mountPanel, setPanelShown, showLoginButton } from "./facebook-panel";
import { openFinishingWindow } from "./finishing-window";
import {
  endTurn,
  handlerDot,
  markPromptShown,
  type OneTapConfig,
  type Readiness,
  setLoading,
  waitUntilReady,
  wasPromptShown,
} from "./helpers";
import { signIn } from "./sign-in";

interface LoginStatus {
  status: string;
  authResponse?: { accessToken: string };
}

declare global {
  interface Window {
    /** Facebook's kit, and the two functions that it calls. */
    FB?: {
      init(options: object): void;
      getLoginStatus(callback: (status: LoginStatus) => void): void;
      api(path: string, callback: (account: unknown) => void): void;
    };
    fbAsyncInit?(): void;
    fbOnlogin?(): void;
  }
}

const closedAtKey = "oneTapPopup";
const pauseAfterCloseMs = 86_400_000;
const accountPath = "/me?fields=id,first_name,last_name,name,gender,email,work,verified,locale";

/**
 * Starting as "failed" makes a `show` without `init` give up at its first check, after 500 ms,
 * instead of waiting the full 10 seconds.
 */
let readiness: Readiness = "failed";
let canShow = false;
let accessToken = "";
let needRedirect: string[] | undefined;

function hidePanel() {
  setPanelShown(false);
  endTurn();
}

function onClose() {
  localStore.set(closedAtKey, String(new Date()));
  handlerDot("closeFB", "facebook");
  hidePanel();
}

/**
 * A close 23 hours ago is 82,800,000 ms old, below the pause of 86,400,000, and counts as recent.
 * With nothing stored, the date parses to NaN.
 */
const wasClosedRecently = () => ageMs(Date.parse(localStore.get(closedAtKey) ?? "")) < pauseAfterCloseMs;

function finishInWindow(url: string) {
  const finishing = openFinishingWindow(url, (data) => {
    // The action matches the `loginSucResultAction` sent in the state. Other messages leave the
    // window open.
    if (asRecord(data).action === "window") finishing.close();
  });
}

function sendFbLogin() {
  handlerDot("sendFacebookLogin", "facebook");
  signIn({
    provider: "facebook",
    code: accessToken,
    state: { token: accessToken, loginSucResultAction: "window" },
    params: { hashed: true },
    needRedirect,
    finish: finishInWindow,
  });
}

function continueWithAccount() {
  sendFbLogin();
  hidePanel();
  // `signIn` takes the mask down only after an await, so raising it after the call can't undo
  // that.
  setLoading(true);
}

/** Keeps the token of a visitor who has connected their account with the site. */
function isConnected({ status, authResponse }: LoginStatus) {
  if (status !== "connected") return false;
  accessToken = authResponse?.accessToken ?? "";
  return true;
}

function preparePanel(login: LoginStatus) {
  // The check also stores the token, which the card's tap handler will send.
  if (isConnected(login))
    window.FB?.api(accountPath, (account) => addAccountCard(account, continueWithAccount));
  if (login.status === "not_authorized") showLoginButton();
  // Any other status leaves the panel ready but not showable, so `show` ends its turn at once
  // instead of timing out.
  canShow = login.status === "connected" || login.status === "not_authorized";
  readiness = "ready";
}

export const facebookPrompt = {
  init(config: OneTapConfig) {
    needRedirect = config.needRedirect;
    readiness = "loading";
    // Set before the script is added, because the kit calls it on loading.
    window.fbAsyncInit = () =>
      window.FB?.init({ appId: facebookAppId, autoLogAppEvents: true, xfbml: true, version: "v7.0" });
    window.fbOnlogin = () =>
      window.FB?.getLoginStatus((login) => isConnected(login) && continueWithAccount());
    mountPanel(onClose);
    addScript(`${secureScheme}//${facebookKitHost}/en_US/sdk.js`).loaded.then(
      () => window.FB?.getLoginStatus(preparePanel),
      () => {
        readiness = "failed";
      },
    );
  },

  /** With `force`, also for a visitor who has seen a prompt or closed the panel. */
  async show({ force = false } = {}) {
    if (!(await waitUntilReady(() => readiness))) return endTurn();
    // `force` skips the session and closing checks, but not `canShow`.
    if (canShow && (force || (!wasPromptShown() && !wasClosedRecently()))) {
      handlerDot("showFB", "facebook");
      setPanelShown(true);
      markPromptShown();
    } else {
      handlerDot("closeFB", "facebook");
      endTurn();
    }
  },

  sendFbLogin,
};
