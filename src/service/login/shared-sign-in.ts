import type { LoginCallback, LoginOutcome } from "../../platform/contracts/login";
import { guarded } from "../../shared/guarded";

/** Tells all who wait. While the visitor can try again, they go on waiting. */
export type ReportOutcome = (outcome: LoginOutcome, canTryAgain?: boolean) => void;

/** Lets one sign-in serve all who ask for it while it is open. */
export function sharedSignIn() {
  let waiting: LoginCallback[] = [];
  let isOpen = false;
  const forget = () => {
    isOpen = false;
  };

  const report: ReportOutcome = (outcome, canTryAgain) => {
    const callbacks = waiting;
    if (!canTryAgain) {
      waiting = [];
      isOpen = false;
    }
    for (const callback of callbacks) guarded(callback, undefined, outcome);
  };

  return (callback: LoginCallback, open: (report: ReportOutcome) => void, isNative = false) => {
    waiting.push(callback);
    if (isOpen) return;
    isOpen = true;
    // An app may close its sign-in without a word. Who can touch the page has none in front of it.
    if (isNative) addEventListener("pointerdown", forget, { capture: true, once: true });
    open(report);
  };
}
