// A landing period starts with a browser session, and again when that has grown old. The force dialog is due once in it.
import { type Page, spmKeys } from "../common/page";
import { clearSession, getLocal, sessionNumber, setLocal, setSession } from "../common/storage";

/** "landing" for the page after the one that started a period, then "false". */
const landingKey = "session-landing-page";
/** "show" while the force dialog is due, then "none". */
const dialogDueKey = "session-landing-page-num";
const startTimeKey = "session-record-time";
const defaultPeriodHours = 12;
const hourMs = 3_600_000;

/** The pages on which the force dialog may show. */
const forceDialogPages = [
  spmKeys.home,
  spmKeys.search,
  spmKeys.detail,
  "a2706.8162026",
  "a2706.8168334",
  "a2706.8168376",
  "a2706.8168379",
  spmKeys.showroom,
  "a2706.amp_ws_detail",
  "a2706.amp_mult_detail",
  "a2706.14276527",
  "a2706.amp_sc_detail",
  "a2706.themepagelp",
  spmKeys.productAdLanding,
];

/** The last four stand for no page; the page's other scripts look them up. */
export const whitePageList = (morePages: string[] = []) => [
  ...forceDialogPages,
  ...morePages,
  undefined,
  null,
  "undefined",
  "",
];

export function publishDownloadConfig(morePages?: string[]) {
  const config = {
    andriod6VersionRadio: true,
    andriod6VersionRadioRate: 0.5,
    crossCornerBannerTestRadioRate: 0.1,
    newCrossSchemeTestRadioRate: 0.3,
    whitePageList: whitePageList(morePages),
  };
  window.__downloadConfig = config;
}

/** How both bundles queue their force dialog. */
export const forceDialogEntry = {
  id: "force-download-app-wrap",
  priority: 1,
  groupId: "",
  mutualExclusion: "smart-download-app-wrap",
};

export const isDialogForced = ({ query }: Page) => query.showForce === "true";

/** A browser that has never been here starts with the dialog due. */
export function initDialogDue() {
  if (!getLocal(dialogDueKey)) setLocal(dialogDueKey, "show");
}

export const isLandingView = () => getLocal(landingKey) === "landing" || getLocal(dialogDueKey) === "show";

export const markDialogGranted = () => setLocal(dialogDueKey, "none");

/** Runs after a page has decided on the dialog, so that the next page gains from it. True if a period has begun. */
export function updateLandingPeriod(periodHours?: number) {
  setLocal(landingKey, "false");
  const startTime = sessionNumber(startTimeKey);
  if (Date.now() - startTime <= (periodHours || defaultPeriodHours) * hourMs) return false;
  if (startTime) clearSession();
  setLocal(landingKey, "landing");
  setLocal(dialogDueKey, "show");
  setSession(startTimeKey, Date.now());
  return true;
}
