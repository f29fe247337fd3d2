// Markup that is there before any file, the server's or a snapshot, needs its styles inline.

import brandWall from "../../channel-marketplace/modules/brand-wall.css?inline";
import categoryLinks from "../../channel-marketplace/modules/category-links.css?inline";
import couponStrip from "../../channel-marketplace/modules/coupon-strip.css?inline";
import heroPicture from "../../channel-marketplace/modules/hero-picture.css?inline";
import notice from "../../channel-marketplace/modules/notice.css?inline";
import parts from "../../channel-marketplace/parts/parts.css?inline";
import channelHeader from "../modules/channel-header.css?inline";
import channelTabs from "../modules/channel-tabs.css?inline";
import goodsCard from "../modules/goods-card.css?inline";

const byModule: Record<string, string> = {
  "hero-picture": heroPicture,
  notice: notice,
  "coupon-strip": couponStrip,
  "category-links": categoryLinks,
  "brand-wall": brandWall,
  "channel-header": channelHeader,
  "channel-tabs": channelTabs,
  "goods-card": goodsCard,
};

/** The style sheets of the named modules, and their ids for the loader. */
export function firstScreenStyles(modules: string[]) {
  const styled = modules.filter((name) => byModule[name]);
  return {
    css: parts + styled.map((name) => byModule[name]).join(""),
    ids: ["@orvq/pcom-campaign-parts/index.css", ...styled.map((name) => `@orvq/pmod-${name}/index.css`)],
  };
}
