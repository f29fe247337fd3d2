/*
 * Turns footer events into query strings and passes them to the shared logger under the footer's
 * or the download key. The device and country are added here, so callers pass just what is special
 * to their event.
 */
import { joinPairs } from "../../shared/urls/query";
import { downloadLogKey, footerLogKey, recordIfLoaded, recordLog } from "../common/log";
import { deviceName } from "../common/page";
import { type FooterPage, isAndroid } from "./context";

/** The page's position code, continued with an entry point and an action; empty while the logger has none. */
export function spmOf(ck: string | undefined, action: string) {
  const position = window.tallyx?.spm_ab;
  // With a position of ["a1", "b2"], the entry point "smartbanner" and the action "expose", this
  // gives "a1.b2.smartbanner.expose".
  return position?.length ? `${position.join(".")}.${ck}.${action}` : "";
}

export function recordFooter(module: string, action: unknown, extra?: unknown) {
  const pairs = { module, action, extra, pageid: window.ruverov_pageid, isAndroid: isAndroid() };
  recordLog(footerLogKey, "CLK", joinPairs(pairs), "GET");
}

const deviceAndCountry = (page: FooterPage) => ({
  device: deviceName(page.isAndroid),
  countryId: page.siteConfig.country,
});

export function recordFooterDevice(page: FooterPage, module: string, action: string, extra: unknown) {
  const visitor = { ...deviceAndCountry(page), pageid: window.ruverov_pageid };
  recordIfLoaded(footerLogKey, joinPairs({ module, action, extra, ...visitor }));
}

interface DownloadRecord {
  ck: string | undefined;
  action: string;
  extra?: unknown;
  bucket?: unknown;
  pageid: string | undefined;
}

export function recordDownloadApp(
  page: FooterPage,
  { ck, action, extra, bucket, pageid }: DownloadRecord,
  onDone?: () => void,
) {
  // The page id comes from the caller here, while the footer records above read it from the window
  // at the time of the call.
  const visitor = { ...deviceAndCountry(page), spm: spmOf(ck, action), pageid };
  recordIfLoaded(downloadLogKey, joinPairs({ ck, action, extra, bucket, ...visitor }), "GET", onDone);
}
