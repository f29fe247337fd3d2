/*
 * Shows Google's One Tap prompt and passes the credential it returns to the site's sign-in. `init`
 * loads the script and registers the callback; `show` waits for that, then follows the prompt
 * through the moments the client reports. A turn in the popup queue ends when the prompt fails, is
 * skipped or is dismissed, or, once a credential has come back, when the sign-in request settles.
 * If the site wants more from the visitor, a separate window takes over and its message decides
 * the final toast.
 */
import { withTimeout } from "../../../shared/async/with-timeout";
import { addScript } from "../../../shared/network/script-element";
import { googleClientId, googleIdentityHost } from "../../../shared/settings/b2b";
import { secureScheme } from "../../../shared/settings/url-parts";
import { openFinishingWindow } from "./finishing-window";
import { validateGroupLogin } from "./group-login";
import {
  checkIsLogin,
  endTurn,
  handlerDot,
  markPromptShown,
  type OneTapConfig,
  type Readiness,
  readyTimeoutMs,
  requestTimeoutMs,
  setLoading,
  toast,
  waitUntilReady,
  wasPromptShown,
} from "./helpers";
import { signIn } from "./sign-in";

interface PromptMoment {
  isNotDisplayed(): boolean;
  isSkippedMoment(): boolean;
  isDisplayMoment(): boolean;
  isDismissedMoment(): boolean;
  getNotDisplayedReason(): string | undefined;
  getDismissedReason(): string | undefined;
}

interface IdentityClient {
  initialize(options: {
    client_id: string;
    cancel_on_tap_outside: boolean;
    callback(response: { credential: string }): void;
  }): void;
  prompt(listener: (moment: PromptMoment) => void): void;
}

declare global {
  interface Window {
    google?: { accounts?: { id: IdentityClient } };
  }
}

export interface GoogleShowOptions {
  /** Also when this session has seen a prompt. */
  forceShow?: boolean;
  /** The visitor has no Google session, or has opted out. */
  onError?(): void;
}

// Until `init` there is no script to wait for.
let readiness: Readiness = "failed";

/** The window also reports a registration that has failed, and the login host may refuse its ticket. */
async function hasSignedIn(data: unknown) {
  const onSignedIn = () => toast("Success");
  const validations = [/^hasLoginResult|loginResult$/, /^window$/].map((actionRule) =>
    validateGroupLogin(data, actionRule, onSignedIn),
  );
  // The timeout stands in for both verdicts with a single false, so the login check below still
  // has its say after 15 seconds.
  const verdicts = await withTimeout(Promise.all(validations), requestTimeoutMs, () => [false]);
  return verdicts.includes(true) || checkIsLogin();
}

function finishInWindow(url: string, validates: boolean) {
  const finishing = openFinishingWindow(url, async (data) => {
    // Empty messages are passed over and listening goes on, until the first one with data.
    if (!data || checkIsLogin()) return;
    // Stops before validating, so that a further message can't start a second validation.
    finishing.stopListening();
    // Validation starts here but is awaited only for the toast, so the window closes without
    // waiting for the login host.
    const verdict = !validates || hasSignedIn(data);
    handlerDot("googleThirdClose", "google");
    finishing.close();
    toast((await verdict) ? "Success" : "System error");
  });
}

function sendCredential(code: string, { needRedirect, umidToken = "", _needValidateSt }: OneTapConfig) {
  handlerDot("sendGoogleLogin", "google");
  setLoading(true);
  signIn({
    provider: "google",
    code,
    state: { loginSucResultAction: "loginResult" },
    params: { umidToken },
    needRedirect,
    // Only an explicit false turns validation off; a config that leaves the option out gets it.
    finish: (url) => finishInWindow(url, _needValidateSt !== false),
  });
}

function onMoment(moment: PromptMoment, { onError }: GoogleShowOptions) {
  // Tested first because a failed display is a display moment too, and would otherwise be logged
  // and marked as shown.
  if (moment.isNotDisplayed() || moment.isSkippedMoment()) {
    const reason = moment.getNotDisplayedReason();
    endTurn();
    handlerDot(moment.isNotDisplayed() ? "googleNotDisplayed" : "googleSkipped", "google", { reason });
    if (reason === "opt_out_or_no_session") onError?.();
  } else if (moment.isDisplayMoment()) {
    handlerDot("showGoogle", "google");
    // Marked only on a real display, so a prompt that was suppressed doesn't use up the session.
    markPromptShown();
  } else if (moment.isDismissedMoment()) {
    const reason = moment.getDismissedReason();
    handlerDot("closeGoogle", "google", { reason });
    // With a credential, the turn lasts until the site has responded.
    if (reason !== "credential_returned") endTurn();
  }
}

export const googlePrompt = {
  async init(config: OneTapConfig) {
    readiness = "loading";
    try {
      await addScript(`${secureScheme}//${googleIdentityHost}/gsi/client`).loaded;
      const client = window.google?.accounts?.id;
      // Caught below, so a script that loads without its client is treated like one that fails to
      // load.
      if (!client) throw new Error("The script has not defined the identity client.");
      client.initialize({
        client_id: googleClientId,
        cancel_on_tap_outside: false,
        callback: ({ credential }) => sendCredential(credential, config),
      });
      readiness = "ready";
    } catch {
      readiness = "failed";
      endTurn();
    }
  },

  async show(options: GoogleShowOptions = {}) {
    const isWanted = options.forceShow || !wasPromptShown();
    // An unwanted prompt skips the wait. Otherwise `client` is falsy when the script isn't ready
    // in time.
    const client = isWanted && (await waitUntilReady(() => readiness)) && window.google?.accounts?.id;
    if (!client) return endTurn();
    // The client may throw, or never report: its prompt is a frame that has yet to load.
    const giveUp = setTimeout(endTurn, readyTimeoutMs);
    client.prompt((moment) => {
      // The listener can run more than once, for display and then dismissal; clearing a spent
      // timer does nothing.
      clearTimeout(giveUp);
      onMoment(moment, options);
    });
  },
};
