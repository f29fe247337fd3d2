/*
 * Fills a cover with the item's promotions, then its coupons, and redraws the whole body when
 * either changes, so an open cover stays current.
 */
import { div, element, fill, pageApp, span } from "../../kit";
import Cover from "../../widgets/cover";

/** All promotions and coupons of the item. */
export default class PromotionsCover extends Cover {
  constructor() {
    super({ title: "优惠", hasFooter: true, contentFooter: "完成" });
    pageApp().product.onChange(["shopProm", "coupon"], (promotions, coupon) => {
      const lines = (promotions ?? []).map(({ iconText, content }) =>
        div("promotion", span("badge", iconText), element("p", {}, content?.join("；"))),
      );
      const coupons = (coupon?.couponList ?? []).map(({ title, subtitle }) =>
        div("coupon", element("b", {}, title), element("p", {}, subtitle)),
      );
      // The promotions heading stands even above an empty list, while the coupon heading needs at
      // least one coupon.
      fill(
        this.body,
        element("h3", {}, "促销"),
        ...lines,
        coupons.length > 0 && element("h3", {}, "优惠券"),
        ...coupons,
      );
    });
  }
}
