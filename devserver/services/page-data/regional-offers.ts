/*
 * Puts a shipping coupon for the visitor's region in front of the coupons in a screen's coupon
 * strips, going by a cookie.
 */
import type { Coupon } from "../../../pages/shared/module-data.ts";
import { type ModuleData, moduleKey, type PageDocument } from "../../../src/pagedata/api.ts";
import { findRegion, homeRegionId } from "../../../src/shared/regions.ts";
import { searchUrl } from "../../fixtures/campaign.ts";

/** Where a page has coupons, visitors from outside the mainland get one more, for the way there. */
export function withRegionalOffers(screen: PageDocument, cookie = ""): PageDocument {
  // The capture ends at the first "|" or ";", so `hng=US|en` gives "US".
  const region = findRegion(/(?:^|;)hng=([^;|]*)/.exec(cookie)?.[1] ?? "");
  if (!region || region.country_id === homeRegionId) return screen;
  const scope = `寄往${region.countryName}`;
  const shipping: Coupon = {
    couponId: `shipping-${region.country_id}`,
    amount: 40,
    condition: "满299元可用",
    scope,
    link: searchUrl(scope),
  };
  // A copy, so that replacing entries below leaves the caller's document as it was.
  const data: ModuleData = { ...screen.data };
  for (const module of screen.modules ?? []) {
    const id = moduleKey(module);
    const items = data[id]?.items;
    // A strip without a list of items gets no coupon.
    if (module.fullName === "@orvq/pmod-coupon-strip" && Array.isArray(items))
      data[id] = { ...data[id], items: [shipping, ...items] };
  }
  return { ...screen, data };
}
