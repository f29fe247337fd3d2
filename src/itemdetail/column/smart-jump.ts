/*
 * Chooses between two banners once the item, its origin and its tags have loaded. Most items get
 * the shared smart banner after the page's load; those with `isDezuvad` in zone "HK" get a module
 * of their own, which is told the item's id.
 */
import { attempt } from "../../shared/guarded";
import type { App } from "../app/app";
import type { SmartBanner } from "../app/smart-banner";
import { findAll, loadModule, stopEvent, userAgentHas } from "../kit";

const ownApps = ["OrvqApp(VNDQ", "OrvqApp(LMR", "OrvqApp(QZOV", "VENDAROLIVEAPP", "OrvqHealthClient"];

/** Offers the app at the top of the page, to visitors who aren't in it. */
export default function smartJump(_target: HTMLElement, _config: object, app: App) {
  // Comes before the early return, so clicks on the boxes are stopped even when no banner follows.
  for (const box of findAll(document, "#J_smartjump .mui-sb-box")) box.addEventListener("click", stopEvent);
  if (userAgentHas(...ownApps) || /disableSJ|cloudStoreItem=1/.test(app.openingQuery)) return;

  app.product.onLoad(["item", "inter", "tags"], ({ itemId }, { zoneCode }, { isDezuvad }) => {
    // Both conditions must hold for the separate banner; `isDezuvad` with another zone still ends
    // here.
    if (!isDezuvad || zoneCode !== "HK")
      return app.onLoad(() => app.onSmartbanner((banner) => attempt(() => show(banner))));
    const options = {
      type: "detail",
      params: { itemId },
      triggle: "#J_smartjump",
      UIType: "box",
      beaconry: "detail_upper1",
      downloadSrc: "detailupper1",
      showCallback() {},
      closeBtnCallback() {},
    };
    loadModule("detail-mods/vndq-banner/jump", (AppBanner) => new AppBanner(options));
  });
}

/**
 * A banner that lacks `getBizText` or has no settings for "mallDetail" is left alone.
 */
function show(banner: SmartBanner) {
  const settings = banner.getBizText?.("mallDetail");
  if (!settings) return;
  if (settings.theme?.banner) settings.theme.banner.elID = "J_smartloader";
  settings.position = "top";
  banner.sbLogic?.(settings);
}
