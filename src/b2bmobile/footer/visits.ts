/*
 * Keeps the session's trail: the latest pages that the app can show too, the landing address, and
 * counts of page steps. Pages inside a frame are neither listed nor counted. The list is stored
 * oldest first, and `readVisitHistory` turns it round.
 */
import { asArray, asRecord, asString } from "../../shared/values/objects";
import { type AppTarget, marketingTarget, searchTarget } from "../app-links/current-page";
import { productId } from "../app-links/deep-link";
import { updateLandingPeriod } from "../app-links/landing";
import { type Page, spmKeys } from "../common/page";
import { countInSession, getSession, setSession } from "../common/storage";

const historyKey = "user-visit-page-list";
const maxHistoryLength = 9;

const storedVisits = () =>
  asArray(getSession(historyKey))
    .map(asRecord)
    .map((visit): AppTarget => ({ page: asString(visit.page), pageSchema: asString(visit.pageSchema) }));

/** The pages of this session that the app has too, the latest first. */
export const readVisitHistory = () => storedVisits().reverse();

function shopPage(page: Page): AppTarget | undefined {
  if (page.pageSpmKey === spmKeys.search) return searchTarget(page);
  // `productId` is asked on detail pages alone; elsewhere `id` is false and there is no target.
  const id = page.pageSpmKey === spmKeys.detail && productId();
  return id ? { page: "detailById", pageSchema: `id=${id}` } : undefined;
}

export function recordVisitedPage(page: Page) {
  const visit = marketingTarget() ?? shopPage(page);
  // With nine visits stored, a tenth pushes the oldest out. Repeated visits to one page aren't
  // merged.
  if (visit && window === window.top)
    setSession(historyKey, [...storedVisits(), visit].slice(-maxHistoryLength));
}

export function markLandingSession() {
  if (updateLandingPeriod()) setSession("session-landing-page-url", location.href);
}

export function countPageSteps(page: Page) {
  // The mark lives on the window, so it holds for one page load; the next page counts again.
  if (window !== window.top || window.__hasSetCurrentPageStep) return;
  if (page.pageSpmKey === spmKeys.detail) countInSession("global-detail-step");
  countInSession("global-user-step");
  window.__hasSetCurrentPageStep = true;
}
