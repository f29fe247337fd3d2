import type { LoginCallback, LoginOutcome } from "../../platform/contracts/login";
import { guarded } from "../../shared/guarded";

/** Tells all who wait. While the visitor can try again, they go on waiting. */
export type ReportOutcome = (outcome: LoginOutcome, canTryAgain?: boolean) => void;

/** An app takes a moment to show its sign-in; until then, the second half of a double tap reaches the page. */
const maxOpeningMs = 1000;

/** Lets one sign-in serve all who ask for it while it is open. */
export function sharedSignIn() {
  let waiting: LoginCallback[] = [];
  let isOpen = false;
  let startTime = 0;
  // An app may close its sign-in without a word. Who can touch the page has none in front of it.
  const onTouch = () => {
    if (Date.now() - startTime > maxOpeningMs) isOpen = false;
  };

  return (callback: LoginCallback, open: (report: ReportOutcome) => void, isNative = false) => {
    if (isOpen) {
      waiting.push(callback);
      return;
    }
    // Whoever still waits has been given up with the earlier sign-in: this one is for something else.
    const served = [callback];
    waiting = served;
    isOpen = true;
    startTime = Date.now();
    if (isNative) addEventListener("pointerdown", onTouch, { capture: true });
    open((outcome, canTryAgain) => {
      if (waiting !== served) return;
      if (!canTryAgain) {
        waiting = [];
        isOpen = false;
      }
      for (const callback of served) guarded(callback, undefined, outcome);
    });
  };
}
