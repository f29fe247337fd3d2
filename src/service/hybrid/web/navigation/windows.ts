/*
 * Carries out an app's window operations with the one window a page has: going back, navigating
 * and setting the title.
 */
import type { HybridCallback } from "../../../../platform/contracts/hybrid";
import { navigate } from "../../../../shared/urls/safe-url";
import { errorCodes } from "../../error-codes";
import { respond, toOptions } from "../calls";

export const windows = () => ({
  popWindow(_options?: object, force?: boolean) {
    // A history of one entry has no page to go back to.
    if (force || history.length === 1) window.close();
    else history.back();
  },
  pushWindow(target: string | { url: string }, callback?: HybridCallback) {
    const hasLeft = navigate(toOptions(target, (url) => ({ url })).url);
    // `navigate` tells whether it accepted the URL; a script URL ends in the error.
    respond(callback, hasLeft ? {} : { errorCode: errorCodes.failed });
  },
  setTitle(title: string | { text: string }, callback?: HybridCallback) {
    document.title = toOptions(title, (text) => ({ text })).text ?? "";
    respond(callback);
  },
});
