/*
 * Redirects a request to the overseas slots by changing the tags and the config in place. It runs
 * only when a page's `plugins` array names it "oversea", since the default plugins leave it out.
 * `Dynamic` looks for tags after the plugins are done, so it sees the new source and parameters.
 */
import { overseasAppKey, overseasTestAppKey } from "../../../shared/settings/page-data";
import { asArray, asRecord, isObject } from "../../../shared/values/objects";
import { getQuery, getWindow } from "../page-helpers";
import type { ClientArguments } from "./argument-plugins";

const testHosts = ["127.0.0.1", "localhost", "daily", "waptest", ".test"];
const terminalTypes = { default: 1, mobileSite: 2 };

/** Turns a request into one for the overseas site's slots, in the page's language and region. */
export function overseas({ data, config }: ClientArguments) {
  const page = getWindow();
  // A missing `g_config` is created on the page and stays there; without a window an empty object
  // stands in.
  const site = page ? (page.g_config ??= {}) : {};
  const pageConfig = asRecord(site.pageConfig);
  // The page's setting comes before the option, and the fixed value applies when both are empty.
  const language = site.language || config.language || "zh-TW";
  const regionID = site.regionID || config.regionId || "TW";
  const isTest =
    testHosts.some((part) => page?.location.hostname.includes(part)) || getQuery("zvh_debug") === "true";

  const tags = asArray(data).filter(isObject);
  for (const tag of tags) {
    tag.__data_source = "overseas";
    tag.__data_param = { ...asRecord(tag.__data_param), ...asRecord(tag.__dynamic_param) };
  }
  // Read after the loop, so that a `resourceCode` from the first tag's `__dynamic_param` counts
  // too. Data that is no array is taken as the parameters themselves.
  const firstParams = asRecord(Array.isArray(data) ? tags[0]?.__data_param : data);

  config.backupParams = { ...config.backupParams, language, resourceCode: firstParams.resourceCode };
  config.gatxApiName ||= "gatx.tropika.hippalon.service.SrtvRecommendService.recommend2";
  config.gatxConfig = {
    appKey: isTest ? overseasTestAppKey : overseasAppKey,
    "x-i18n-language": language,
    "x-i18n-regionID": regionID,
    ...config.gatxConfig,
  };
  // Spread last, the caller's parameters replace these, `backupParams` included.
  config.params = {
    terminalType: site.terminalType === "msite" ? terminalTypes.mobileSite : terminalTypes.default,
    campaignId: pageConfig.campaignId,
    pageId: pageConfig.pageId,
    language,
    regionID,
    backupParams: firstParams.backupParams || "language,resourceCode",
    ...config.params,
  };
}
