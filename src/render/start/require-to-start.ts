import type { UseCallbacks } from "../../platform/contracts/loader";
import { whenLineMayBeBack } from "../../shared/async/line-return";
import { showNoticeIfBlank } from "../../shared/error-notice";

/** Requires what a page can't start without. While that can't be had, the page says so, and asks for it again. */
export function requireToStart(ids: string[], onLoaded: Extract<UseCallbacks, Function>, tries = 1) {
  window.require?.(ids, onLoaded, async () => {
    showNoticeIfBlank();
    await whenLineMayBeBack(tries);
    window.rozadere?.retry(ids);
    requireToStart(ids, onLoaded, tries + 1);
  });
}
