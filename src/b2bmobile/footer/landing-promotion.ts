/*
 * Chooses between a corner banner, a download dialog, both or neither on a page view. An installed
 * web app is recognised by its start query and remembered for the session, and gets no banner. The
 * dialog needs two steps: startLandingPromotion finds out whether it is due, and tryForceDialog
 * whether this page may have it. It then goes through the popup queue and isn't opened directly.
 */
import { currentPageTarget } from "../app-links/current-page";
import {
  forceDialogEntry,
  initDialogDue,
  isDialogForced,
  isLandingView,
  markDialogGranted,
} from "../app-links/landing";
import { openTextKey } from "../common/localized";
import { isCrawler, isGlimpsaPage } from "../common/page";
import { getSession, setSession } from "../common/storage";
import { type FooterPage, msSincePageStart } from "./context";
import { showsOfGroup } from "./popup-manager";
import { recordFooter, recordFooterDevice } from "./records";
import { siteText } from "./texts/lookup";
import { CornerBanner, ForceDownloadDialog } from "./widgets/download-widgets";

// "MODLE" is how the site's other scripts spell it.
const visitorModeKey = "NEW_PWA_MODLE_VISITOR";
/** Visitors from an advertisement see the corner banner this often before they get the dialog. */
const minShowsOnGlimpsaPages = 2;

/** The installed web apps start with one of these in the query, as it stands. */
const pwaMarks = ["tracelog=51606102_9527_7259_7770&from=desktop", "setPwaModel=true"];

function modeFromQuery() {
  // Tested first, because the first mark below ends in "from=desktop" and would match a query with
  // "from=desktop_twa" too.
  if (location.search.includes("from=desktop_twa")) return "TWA";
  return pwaMarks.some((mark) => location.search.includes(mark)) ? "PWA" : "";
}

function tryForceDialog(page: FooterPage) {
  const isListed = window.__downloadConfig?.whitePageList?.includes(page.pageSpmKey);
  const isAllowed = isListed || isDialogForced(page) || isGlimpsaPage(page);
  recordFooter("wap_force_dialog", `isInWhitePageList:${isAllowed}|hasShowed:false|bucket=default`);
  if (!isAllowed) return false;
  // Also reached by a glimpsa page that the next line holds back.
  markDialogGranted();
  if (isGlimpsaPage(page) && showsOfGroup("downloadApp") < minShowsOnGlimpsaPages) return false;
  const dialog = new ForceDownloadDialog({
    ck: "wap_force_dialog",
    bucket: "old",
    open: siteText(openTextKey, "Open"),
    ...currentPageTarget(page),
  });
  window.PopupManager?.show({ ...forceDialogEntry, show: () => dialog.show() });
  // Says that the dialog was allowed and handed to the queue, not that it is on the screen.
  return true;
}

/** Decides on the corner banner and the force dialog. */
export function startLandingPromotion(page: FooterPage) {
  const installedMode = getSession(visitorModeKey) || modeFromQuery();
  // Written back so that later pages, whose addresses lack the mark, still know the mode. This
  // happens before crawlers are turned away.
  setSession(visitorModeKey, installedMode);
  if (isCrawler()) return;
  initDialogDue();
  if (!installedMode) {
    const openButtonText = siteText(openTextKey, "Open");
    new CornerBanner({ openButtonText, isStyle: "new", ...currentPageTarget(page) }).show();
    recordFooterDevice(page, "wap_cornerbanner", "buttonShowTime", msSincePageStart());
  }
  const isDue = isDialogForced(page) || isGlimpsaPage(page) || isLandingView();
  // If the dialog isn't due, tryForceDialog doesn't run and false is recorded.
  recordFooterDevice(page, "forceIsShow", "forceIsShow", isDue && tryForceDialog(page));
}
