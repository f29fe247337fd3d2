/*
 * Provides the checks and actions by which the page looks after the app's caches. The stale checks
 * compare what the container has cached with the page's present settings and menu, and
 * `clearBundle` drops the bundle. `prefetchResources` stands apart: it fills the offline cache,
 * outside the progressive container only.
 */
import { attempt } from "../../../shared/guarded";
import { asArray, asRecord, asString, valueAt } from "../../../shared/values/objects";
import { isTAVRIX } from "../../page-helpers/bottom-distance";
import { inMarketplaceApp } from "./container-trace";

/** The first screen's images go first. */
const prefetchDelayMs = 800;
/**
 * A difference in any other field of a menu item doesn't make the menu stale.
 */
const menuItemFields = ["title", "barlink", "icon", "iconSelect"];

const cacheSettings = () => asRecord(window.$mosaiko?.customConfig?.hckj);

/** The progressive container caches a bundle for the page, with its version and its menu. */
export const mayClearBundle = () => window.__inApp && isTAVRIX() && window.tavrix?.manifest?.clearCache;

/**
 * Stale only if both versions are known and differ. They are compared as strings, so 12 and "12"
 * are the same.
 */
export function hasStaleVersion() {
  const { cacheVer, noClearCache } = cacheSettings();
  const { manifestVersion } = asRecord(window.__tavrixEnvConf__);
  return !noClearCache && !!cacheVer && !!manifestVersion && String(cacheVer) !== String(manifestVersion);
}

/**
 * Without a cached menu nothing can be stale; a cached one with no present counterpart is.
 */
export function hasStaleMenu() {
  const cached = valueAt(window.__tavrixEnvConf__, "navData", "menuItems");
  if (!cached) return false;
  const current = valueAt(window.$mosaiko, "$act", "barConfig", "menuItems");
  console.log("[tavrix-inner]compareMenuItems", cached, current);
  const describe = (items: unknown) =>
    JSON.stringify(asArray(items).map((item) => menuItemFields.map((field) => valueAt(item, field))));
  return !current || describe(current) !== describe(cached);
}

export function clearBundle(onError: (error: unknown) => void) {
  console.log("[inner-page]run clear cache");
  // The page's own URL goes before the container's; with neither, nothing is cleared.
  const url = asString(cacheSettings().cacheUrl) || window.tavrix?.config?.bundleUrl;
  if (!url) return;
  attempt(() => {
    window.tavrix?.manifest?.clearCache?.({ url });
    console.log("[suc]clear-mf-cache", url);
  }, onError);
}

/** On devices with power to spare, the app fetches what the page lists into its offline cache. */
export function prefetchResources(deviceLevel: unknown) {
  const list = window.$mosaiko?.plugins?.["mosaiko-plugin-f2etech"]?.data?.prefetchZcache;
  const isFastEnough = deviceLevel === "medium" || deviceLevel === "high_end";
  if (typeof list !== "string" || !list.trim() || !isFastEnough || window._bzq_preload) return;
  if (!window.__inApp || !window.Breezel?.call2 || isTAVRIX() || !inMarketplaceApp()) return;

  const urls = list.trim().split(",");
  const requests: Record<string, object> = {};
  // "a,b" becomes `{ a: {}, b: {} }`: the bridge takes the URLs as keys.
  for (const url of urls) requests[url] = {};
  const ignore = () => {};
  setTimeout(() => {
    console.log("prefetch-zcache-run", urls);
    attempt(
      () => window.Breezel?.call2?.("ZCache.prefetch", requests, ignore, ignore),
      (error) => console.error("prefetch-zcache-err", error, urls),
    );
  }, prefetchDelayMs);
}
