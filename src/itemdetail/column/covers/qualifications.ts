/*
 * Fills a cover with the seller's licences, a name and an optional picture for each, once the
 * seller's data has loaded. An empty list gives a notice instead.
 */
import { div, element, fill, pageApp } from "../../kit";
import Cover from "../../widgets/cover";

/** The shop's licences. */
export default class QualificationsCover extends Cover {
  constructor() {
    super({ title: "店铺资质", hasFooter: true, contentFooter: "完成" });
    pageApp().product.onLoad("seller", ({ certShopList = [] }) => {
      const licences = certShopList.map(({ name, image }) =>
        div("licence", element("h3", {}, name), image && element("img", { src: image, alt: name })),
      );
      fill(this.body, ...licences, !licences.length && div("notice", "商家还没有上传资质"));
    });
  }
}
