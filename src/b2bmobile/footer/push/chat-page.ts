// The two entry points that the chat pages call: each offers notifications or else the home-screen icon.
import { type Page, spmKeys } from "../../common/page";
import { getSession, setSession } from "../../common/storage";
import { isPwaVisitor } from "../installed-apps";
import { recordFooter } from "../records";
import { showAddDesktopPrompt } from "../widgets/add-to-desktop";
import { keepInstallPrompts, promptToInstall } from "../widgets/install-prompt";
import { mountNotice, recordNotice, toast, toastDurationMs } from "../widgets/messenger-notice";
import type { Notifier } from "./notifier";

const choiceKey = "PushAndPwaSdk";

/**
 * Runs the callback at once if the notifier exists, otherwise on its event. It checks again after
 * the event, and goes back to listening if the notifier is still not set.
 */
function whenNotifierReady(callback: (notifier: Notifier) => void) {
  if (window.__notifier) callback(window.__notifier);
  else window.addEventListener("NOTIFICATION_IS_ARRANGED", () => whenNotifierReady(callback), { once: true });
}

function offerInstall(container?: Element) {
  keepInstallPrompts();
  async function onLink(close: () => void) {
    // Without a kept install event there is nothing to prompt with, so the tap leaves the notice
    // open.
    if (!window.pwaInstallEvent) return;
    // Called straight from the tap, before any await, since browsers want a user gesture for the
    // install prompt.
    const choice = promptToInstall(window.pwaInstallEvent);
    recordNotice("pwa-click");
    const isAccepted = await choice;
    close();
    toast(isAccepted ? "success" : "failed");
    recordNotice(isAccepted ? "pwa-successed" : "pwa-cancelled");
  }
  const title = "Add to desktop to read massage quickly.";
  mountNotice({ kind: "pwa", title, linkText: "Add now", onLink }, container);
}

function offerNotifications(notifier: Notifier, container?: Element) {
  async function onLink(close: () => void) {
    // Both outcomes become a text, so the await below can't throw and the notice gets closed
    // either way.
    const outcome = notifier.subscribeNoDialog().then(
      () => "success",
      () => "failed",
    );
    recordNotice("notification-click");
    toast(await outcome);
    setTimeout(close, toastDurationMs);
  }
  const title = "Don't miss important messages.";
  mountNotice({ kind: "notification", title, linkText: "Turn on notification", onLink }, container);
}

/** `__MessengerNotice` */
export function showMessengerNotice(container?: Element) {
  whenNotifierReady(async (notifier) => {
    // A subscribed visitor is offered the install instead, and one who is subscribed and uses the
    // installed app sees nothing.
    if (!(await notifier.checkIsAlreadySubscribe())) offerNotifications(notifier, container);
    else if (!isPwaVisitor()) offerInstall(container);
  });
}

/** `__PushAndPwaSdk`: once a session. */
export function offerPushOrInstall({ pageSpmKey }: Page) {
  if (pageSpmKey !== spmKeys.chat || getSession(choiceKey)) return;
  // Set before the notifier is ready, so the session's one chance is spent even if the notifier
  // never arrives.
  setSession(choiceKey, true);
  whenNotifierReady(async (notifier) => {
    if (await notifier.checkCanSubscribe()) {
      recordFooter(choiceKey, "push");
      // A refused or failed subscription is dropped here, which avoids an unhandled rejection.
      notifier.subscribe().catch(() => {});
    } else if (!isPwaVisitor()) {
      recordFooter(choiceKey, "pwa");
      showAddDesktopPrompt("force", "new");
    }
  });
}
