import { watchDeparture } from "../departure";

/**
 * Returns a function that says whether the page is being left. What the browser then cancels, requests and resources
 * alike, has not failed. A page that fires `beforeunload` itself, to have records sent, stays.
 */
export function watchLeaving() {
  const departure = watchDeparture();
  let isFeigned = false;
  window.addEventListener("beforeunload", ({ isTrusted }) => {
    isFeigned = !isTrusted;
  });
  return () => !isFeigned && departure.isUnderWay();
}
