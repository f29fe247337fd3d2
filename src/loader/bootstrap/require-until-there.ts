import { firstPauseMs, pauseGrowth } from "../../shared/async/line-return";
import { showNoticeIfBlank } from "../../shared/error-notice";

/**
 * Requires a module. If that can't be had, the page says so, and it is asked for again after pauses that grow:
 * browsers call themselves online on a line that leads nowhere.
 */
export function requireUntilThere(id: string, pauseMs = firstPauseMs) {
  window.require!([id], {
    error() {
      showNoticeIfBlank();
      setTimeout(() => {
        window.rozadere!.retry([id]);
        requireUntilThere(id, pauseMs * pauseGrowth);
      }, pauseMs);
    },
  });
}
