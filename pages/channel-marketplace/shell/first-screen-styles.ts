// Markup that is there before any file, the server's or a snapshot, needs its styles inline.

import channelHeader from "../../channel-cross-border/modules/channel-header.css?inline";
import channelTabs from "../../channel-cross-border/modules/channel-tabs.css?inline";
import goodsCard from "../../channel-cross-border/modules/goods-card.css?inline";
import importBanner from "../../import-channel/banner.css?inline";
import brandWall from "../modules/brand-wall.css?inline";
import categoryLinks from "../modules/category-links.css?inline";
import countdownText from "../modules/countdown-text.css?inline";
import couponStrip from "../modules/coupon-strip.css?inline";
import heroPicture from "../modules/hero-picture.css?inline";
import notice from "../modules/notice.css?inline";
import parts from "../parts/parts.css?inline";

const byModule: Record<string, string> = {
  "hero-picture": heroPicture,
  notice,
  "countdown-text": countdownText,
  "import-banner": importBanner,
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
