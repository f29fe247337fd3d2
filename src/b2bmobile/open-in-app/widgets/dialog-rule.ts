import {
  initDialogDue,
  isDialogForced,
  isLandingView,
  markDialogGranted,
  whitePageList,
} from "../../app-links/landing";
import { isGlimpsaPage, type Page, spmKeys } from "../../common/page";
import { sessionNumber } from "../../common/storage";
import { strategyBucket } from "../config";

/** Counts the session's page views on which the library was on. */
export const pageViewsKey = "downloadApp-show-times-new-sdk";

/** Pages on which the library's force dialog may show, and the footer's may not. */
export const furtherDialogPages = [
  "a2706.wshop_index",
  "a2706.wshop_pltab",
  "a2706.wshop_feeds",
  "a2706.wshop_prom",
  "a2706.wshop_pl",
  spmKeys.login,
  spmKeys.video,
];

const defaultMinViewCount = 2;
const landingOnlyBuckets = ["expose_dialog_only_one_time", "expose_dialog_only_two_time"];

function isDueOnGlimpsaPage(minViewCount: number) {
  const isLandingOnly = landingOnlyBuckets.includes(strategyBucket());
  return sessionNumber(pageViewsKey) >= minViewCount && (!isLandingOnly || isLandingView());
}

/** Decides for this page view; a yes uses up the dialog of the landing period. */
export function shouldShowForceDialog(
  page: Page,
  { minViewCountToExecution }: { minViewCountToExecution?: number } = {},
) {
  initDialogDue();
  if (isDialogForced(page)) return true;
  const isDue = isGlimpsaPage(page)
    ? isDueOnGlimpsaPage(minViewCountToExecution || defaultMinViewCount)
    : whitePageList(furtherDialogPages).includes(page.pageSpmKey) && isLandingView();
  if (isDue) markDialogGranted();
  return isDue;
}
