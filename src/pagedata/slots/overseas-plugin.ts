/*
 * Changes the arguments of a request in place, so that tags, gateway options and parameters all
 * point at the overseas slots. The tags are rewritten first, because the fallback parameters are
 * then read from the first of them.
 */
import { overseasAppKey, overseasTestAppKey } from "../../shared/settings/page-data";
import type { ClientArguments } from "./argument-plugins";
import { getQuery, getWindow } from "./page-helpers";

const testHosts = ["127.0.0.1", "localhost", "daily", "waptest", ".test"];

/** Turns a request into one to the overseas site's slots, in the page's language and region. */
export function overseas({ data, config }: ClientArguments) {
  const page = getWindow() ?? {};
  // Stays on the window afterwards; without it the next line would throw on a page that has no
  // `g_config`.
  page.g_config ??= {};
  const { pageConfig = {}, terminalType } = page.g_config;
  const language = page.g_config.language || config.language || "zh-TW";
  const regionID = page.g_config.regionID || config.regionId || "TW";
  // A part counts anywhere in the hostname. Without a window both checks fail, which selects the
  // regular key.
  const isTest =
    testHosts.some((part) => page.location?.hostname.includes(part)) || getQuery("zvh_debug") === "true";

  if (Array.isArray(data)) {
    for (const tag of data) {
      tag.__data_source = "overseas";
      tag.__data_param = { ...tag.__data_param, ...tag.__dynamic_param };
    }
  }
  const first = (Array.isArray(data) ? data[0]?.__data_param : data) ?? {};

  config.backupParams = { ...config.backupParams, language, resourceCode: first.resourceCode };
  config.gatxApiName ||= "gatx.tropika.hippalon.service.SrtvRecommendService.recommend2";
  // The caller's options are spread last and win, here and in `params` below.
  config.gatxConfig = {
    appKey: isTest ? overseasTestAppKey : overseasAppKey,
    "x-i18n-language": language,
    "x-i18n-regionID": regionID,
    ...config.gatxConfig,
  };
  config.params = {
    terminalType: terminalType === "msite" ? 2 : 1,
    campaignId: pageConfig.campaignId,
    pageId: pageConfig.pageId,
    language,
    regionID,
    backupParams: first.backupParams || "language,resourceCode",
    ...config.params,
  };
}
