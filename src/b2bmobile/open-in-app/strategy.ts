/*
 * Turns the drainage service's answer into the configuration for `init`. The answer is kept on the
 * window first, where link building finds the bucket; each entry point then gets its own link, and
 * the covering widgets are switched off for crawlers. The result is also laid over `$gourd`'s
 * configuration and returned merged with its defaults.
 */
import { asRecord, isObject } from "../../shared/values/objects";
import { randomUuid } from "../../shared/values/random-ids";
import { encodeText } from "../../shared/values/text-encoding";
import { updateLandingPeriod } from "../app-links/landing";
import { requestStrategy } from "../app-links/strategy-request";
import { downloadLogKey } from "../common/log";
import { isCrawler, type Page, pageIdOr } from "../common/page";
import { countInSession } from "../common/storage";
import { buildTargetUrl } from "./links";
import { recordEvoke } from "./tracker";
import type { EvokeConfig, Gourd } from "./types";
import { pageViewsKey, shouldShowForceDialog } from "./widgets/dialog-rule";

async function fetchStrategy(page: Page) {
  window.evokeAppSyncData = await requestStrategy(page, page.cna ?? "", {
    language: page.visitor.language,
    referer: encodeText(document.referrer),
    entryUrl: encodeText(location.href),
  });
  return window.evokeAppSyncData;
}

/** The configuration that the drainage service wants for this page view; nothing if it has the library off. */
export async function buildStrategyConfig(gourd: Gourd, page: Page): Promise<EvokeConfig | undefined> {
  // Must finish before a link is built, or `bucket_id` would be empty.
  const strategy = await fetchStrategy(page);
  if (strategy.enabled !== true) return undefined;
  // Counted before the dialog rule is asked, so this view is included. Views with the library off
  // don't count.
  countInSession(pageViewsKey);

  const uuid = randomUuid();
  const pageId = pageIdOr(uuid);
  // The built link comes last and so replaces a `targetUrl` in the strategy's own record.
  const entryPoint = (ck: string) => ({
    ...asRecord(strategy[ck]),
    targetUrl: buildTargetUrl(page, pageId, ck),
  });
  // Search engines rank a page down for what covers its content.
  const mayCover = (ck: string) => asRecord(strategy[ck]).enabled === true && !isCrawler();
  // A setting that is absent turns into NaN in the `Number` calls below, not into 0.
  const { minViewCountToExecution, fatigueTimeInHours } = asRecord(strategy.wap_force_dialog);
  // The rule is asked only if the dialog is enabled and the visitor is no crawler.
  const showsDialog =
    mayCover("wap_force_dialog") &&
    shouldShowForceDialog(page, { minViewCountToExecution: Number(minViewCountToExecution) });

  const config: Partial<EvokeConfig> = {
    evokeByLinks: true,
    method: "locationHref",
    uuid,
    pageId,
    useDynamicLinkForMarket: strategy.useDynamicLinkForMarket === true,
    wap_auto_evoke: entryPoint("wap_auto_evoke"),
    list_awaken: isObject(strategy.list_awaken) ? strategy.list_awaken : { enabled: true },
    wap_cornerbanner: { ...entryPoint("wap_cornerbanner"), enabled: mayCover("wap_cornerbanner") },
    wap_force_dialog: { ...entryPoint("wap_force_dialog"), enabled: showsDialog },
    wap_bottom_banner: entryPoint("wap_bottom_banner"),
  };
  if (!isCrawler()) recordEvoke(gourd, { key: downloadLogKey, action: "forceIsShow", extra: showsDialog });
  gourd.setConfig(config);
  updateLandingPeriod(Number(fatigueTimeInHours));
  return gourd.getMergeConfig();
}
