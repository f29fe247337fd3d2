/*
 * Asks the banner script whether to show the app banner, and gives up after two seconds. A loader
 * that is already in the page is asked directly; otherwise the script is added once the item is
 * known, and shared between callers. Response and timeout both end in `finish`, which lets only
 * the first through.
 */
import type { BannerControl, SmartBanner as LoadedBanner } from "../../platform/contracts/smart-banner";
import { marketplaceAssetsHost } from "../../shared/settings/item-detail";
import { secureScheme } from "../../shared/settings/url-parts";
import { recordStep } from "../kit";
import type { Product } from "../model/product";

/** Has none of its operations when the loader didn't respond in time. */
export type SmartBanner = Partial<LoadedBanner>;

export type SmartBannerCallback = (banner: SmartBanner, decision?: BannerControl) => void;

const timeoutMs = 2000;

const findLoader = () => window["@orvq/lib-smartbanner-plus-loader"];
/** One script for all who ask while it loads. */
let script: HTMLScriptElement | undefined;

/** Calls back exactly once. */
export function askSmartBanner(product: Product, callback: SmartBannerCallback) {
  let isDone = false;
  const finish: SmartBannerCallback = (...args) => {
    if (isDone) return;
    isDone = true;
    clearTimeout(timer);
    callback(...args);
  };
  const timer = setTimeout(
    () => finish({}, { isShow: false, isInvoke: false, autoLinkKey: "vendaro" }),
    timeoutMs,
  );
  const awaitLoader = () => findLoader()?.ready(finish);

  if (findLoader()) return awaitLoader();
  product.onLoad("item", ({ itemId }) => {
    // Only the first caller adds the script. Its load listener, which calls `init`, is registered
    // before `awaitLoader` below, so `init` runs before `ready`.
    script ??= addLoader(() =>
      findLoader()?.init({ bizKey: "vendaro", pageCode: "mallDetail", params: { itemId } }),
    );
    script.addEventListener("load", awaitLoader);
  });
}

function addLoader(onLoad: () => void) {
  recordStep("startCallUpVNDQ", {}, { echo: true });
  const added = document.createElement("script");
  for (const [name, value] of Object.entries({ id: "80", ab_id: "lmrDetail", init: "manual" })) {
    added.setAttribute(name, value);
  }
  added.src = `${secureScheme}//${marketplaceAssetsHost}/app/callbeam/core/s.js`;
  // Attached before the element enters the document, so the load can't be missed.
  added.addEventListener("load", onLoad);
  return document.head.appendChild(added);
}
