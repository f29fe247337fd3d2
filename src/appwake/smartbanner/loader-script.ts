import type { SmartBannerLoader } from "../../platform/contracts/smart-banner";
import { element } from "../../shared/markup";
import { smartBannerLoaderPath } from "../../shared/settings/app-wake";
import { assetsHost } from "../../shared/settings/cdn";

/** Calls back only if the loader has come. Its URL has no release, so it changes with every period instead. */
export function withLoader(cachePeriodMs: number, callback: (loader: SmartBannerLoader) => void) {
  const src = `//${assetsHost}${smartBannerLoaderPath}?t=${Math.floor(Date.now() / cachePeriodMs)}`;
  function onload() {
    const loader = window["@orvq/lib-smartbanner-plus-loader"];
    if (loader) callback(loader);
  }
  document.body.append(element("script", { src, onload }));
}
