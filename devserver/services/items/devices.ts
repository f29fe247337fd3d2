/*
 * Turns the development menu of office hardware into offers, so that its links lead to items in
 * the catalog. The family's title decides drawing, detail and price; the link itself supplies the
 * item id and perhaps a SKU id.
 */
import { developmentData } from "../../../src/content/api.ts";
import { itemHost } from "../../../src/shared/settings/sites.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import type { devices } from "../chimeo/drawings.ts";
import { type Offer, offerOf } from "./offer.ts";

/** By the title of their entry in the menu. */
const families: Record<string, [drawing: keyof typeof devices, detail: string, yuan: number]> = {
  考勤机: ["clock", "即插即用 · 云端报表", 499],
  门禁: ["clock", "刷脸通行 · 远程开门", 899],
  会议设备: ["screen", "一键入会 · 智能降噪", 5999],
  网络设备: ["router", "免密连接 · 手机管理", 399],
  打印设备: ["printer", "远程打印 · 全员共享", 1299],
  投屏设备: ["screen", "无需线缆 · 4K画质", 299],
};

/** The office hardware to which Chimeo's official page links, under the item and SKU ids of those links. */
export const deviceOffers = (): Offer[] =>
  developmentData()[10000].data.flatMap(({ title: family, children }) => {
    // A family that isn't in the table has no drawing, and all its links are dropped.
    const [drawing, detail = "", yuan = 0] = families[family] ?? [];
    if (!drawing) return [];
    return children.map(({ title, href }) => {
      // The links start with "//", and `URL` needs a scheme to parse them.
      const query = new URL(`https:${href}`).searchParams;
      const [itemId, skuId] = [query.get("id") ?? "", query.get("skuId")];
      // The image name has to match a `device-` key in the item drawings. The list price is 100
      // yuan above the price, so a 499 yuan device shows 599. Should two links share an item id,
      // the catalog keeps the later one.
      const goods = {
        itemId,
        title: `${title} Chimeo智能办公硬件`,
        detail,
        image: imageUrl("item", `device-${drawing}`),
        price: String(yuan),
        listPrice: String(yuan + 100),
        labels: ["包邮"],
        sold: "已售5000+",
        link: `//${itemHost}/item.htm?id=${itemId}`,
      };
      // With a SKU id in the link, the item gets one choice with a single value, and the callback
      // replaces the generated id by the link's own. Without one it is an item without SKUs.
      const offer = skuId ? offerOf(goods, { 版本: ["标准版"] }, () => ({ skuId })) : offerOf(goods);
      return { ...offer, isDevice: true };
    });
  });
