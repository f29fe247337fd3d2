import type { ExperienceStatistics } from "../../../platform/contracts/experience-statistics";
import { watchDeparture, watchHiding } from "../../../shared/departure";
import { fullSelector } from "../../../shared/reporting/element-paths";
import { watchTouches } from "../../../shared/reporting/user-actions";

const maxTapDistancePx = 30;
const maxTapMs = 250;
/** How long the document has to change in response. */
const responseMs = 100;
/** How much longer the page has to go away. */
const leavingMs = 500;
/** These respond without any change to the document. */
const selfDrawing = ["INPUT", "SELECT", "TEXTAREA", "CANVAS"];

/** Reports taps and clicks that change nothing. */
export function watchInvalidClicks(statistics: ExperienceStatistics) {
  const hasBrokenObserver = /iPhone OS (\d+_\d+)/.exec(navigator.userAgent)?.[1] === "9_3";
  if (hasBrokenObserver || typeof MutationObserver !== "function") return;

  const departure = watchDeparture();
  const check = (event: Event) =>
    whenNothingHappens(event, (selector) => {
      if (!departure.isUnderWay())
        statistics.record("experience.invalidClick", selector, "", { id: selector });
    });
  if (document.ontouchstart === undefined) document.addEventListener("click", check, true);
  else {
    watchTouches(({ dx, dy, durationMs }, event) => {
      if (Math.max(Math.abs(dx), Math.abs(dy)) < maxTapDistancePx && durationMs < maxTapMs) check(event);
    });
  }
}

function whenNothingHappens(event: Event, report: (selector: string) => void) {
  const { target } = event;
  if (target instanceof Element && selfDrawing.includes(target.tagName)) return;
  const path = event.composedPath();

  const observer = new MutationObserver(stop);
  observer.observe(document, { attributes: true, childList: true, characterData: true, subtree: true });
  const stopWatchingPage = watchHiding(stop);
  // The next page, a download or an app may take its time. Where this event is missing, the departure is known.
  window.addEventListener("beforeunload", stop);
  let timer = setTimeout(() => {
    observer.disconnect();
    const selector = fullSelector(path);
    timer = setTimeout(() => {
      stop();
      report(selector);
    }, leavingMs);
  }, responseMs);

  function stop() {
    clearTimeout(timer);
    observer.disconnect();
    stopWatchingPage();
    window.removeEventListener("beforeunload", stop);
  }
}
