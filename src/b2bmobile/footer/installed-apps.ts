/*
 * Asks the browser which of the site's own apps are installed and logs the answer, and reports
 * installations of the wrapped web app that came from an advertisement. The two logging functions
 * share queryStatuses, which gives undefined where the browser lacks the call, and otherwise a
 * promise of joined statuses. Logging isn't awaited, so a slow answer holds nothing up.
 */
import { androidPackage, twaPackage } from "../../shared/settings/b2b";
import { joinPairs } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { recordLog } from "../common/log";
import { type Page, spmKeys } from "../common/page";
import { siteRequest } from "../common/site-request";
import { getSession, setLocal } from "../common/storage";
import { recordFooter } from "./records";

interface RelatedApp {
  id?: string;
}

declare global {
  interface Navigator {
    getInstalledRelatedApps?(): Promise<RelatedApp[]>;
  }
}

function summarizeInstalledApps(apps: RelatedApp[]) {
  // Other ids are dropped. With none left, the joined status is an empty text, which is still
  // logged as an answer.
  const ids = apps.map(({ id }) => id).filter((id) => id === twaPackage || id === androidPackage);
  return {
    twa: ids.includes(twaPackage),
    native: ids.includes(androidPackage),
    status: ids.map((id) => `installAPP-${id}`),
  };
}

/** Nothing where the browser can't be asked. */
const queryStatuses = () =>
  navigator.getInstalledRelatedApps?.().then((apps) => summarizeInstalledApps(apps).status.join(","));

export function checkInstalledApps() {
  const record = (action: boolean, extra: unknown) =>
    recordFooter("newGetInstalledRelatedApps", action, extra);
  const recordOutcome = (statusesOrError: unknown) => record(true, statusesOrError);
  const statuses = queryStatuses();
  // Both outcomes use the same handler, so a rejection is logged with its reason in place of the
  // statuses.
  if (statuses) statuses.then(recordOutcome, recordOutcome);
  else record(false, "");
}

export function recordRelatedApps() {
  const record = (outcome?: { extra: string }) => {
    const pairs = {
      module: "getInstalledRelatedApps",
      action: true,
      ...outcome,
      pageid: window.ruverov_pageid,
    };
    recordLog("/sc.mobile.home", "CLK", joinPairs(pairs), "GET");
  };
  const statuses = queryStatuses();
  if (!statuses) return;
  // `checkInstalledApps` has recorded a failure already.
  statuses.then((extra) => record({ extra })).catch(() => {});
  // Runs before the handler above, since promise handlers wait for the current code to end. The
  // plain record therefore goes first, and the one with statuses follows.
  record();
}

/** When the wrapped web app starts: asks whether an advertisement led to its installation. */
export async function attributeTwaInstall({ query, loadId: uuid, pageSpmKey }: Page) {
  if (pageSpmKey !== spmKeys.home || query.from !== "desktop_twa") return;
  // Kept before the check for an advertisement id, so the start parameters are stored for starts
  // without one too.
  setLocal("TWA_INSTALL_DATA", JSON.stringify(query));
  recordFooter("twa", "open", uuid);
  const { adId: adid, osVersion = "", appVersionCode: appVersion = "" } = query;
  if (!adid) return;
  const url = `/adtrack/attr.do?${joinPairs({ uuid, appVersion, bundleid: twaPackage, osVersion, adid })}`;
  // A failed request is turned into an empty answer, so it counts as not attributed and doesn't
  // reject.
  const { success, result } = await siteRequest.get(url).then(asRecord, () => asRecord(undefined));
  // Both must be exactly true; a text such as "true" doesn't count.
  if (success === true && result === true) recordFooter("twa", "fromGoogleAds", uuid);
}

/** Other scripts of the site set this key. It is not the landing promotion's `NEW_PWA_MODLE_VISITOR`. */
export const isPwaVisitor = () => Boolean(getSession("PWA_MODLE_VISITOR"));
