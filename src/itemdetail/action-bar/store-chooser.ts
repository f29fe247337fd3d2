/*
 * Opens a page for choosing a store in a framed cover and passes the choice on to the product. The
 * first opening loads the cover module and waits for the seller; later ones show the same cover
 * again. The frame answers by posting messages, and a usable one makes the product query its data
 * anew for that place.
 */
import { preReleaseActivityHost, testActivityHost } from "../../shared/settings/item-detail";
import { mallActivityHost } from "../../shared/settings/mall";
import { isObject } from "../../shared/values/objects";
import { element, forEnvironment, waitForModule } from "../kit";
import type { Product } from "../model/product";
import type Cover from "../widgets/cover";
import { confirmChange, reportFailedChange } from "../widgets/delivery-chooser";

function chooserUrl(sellerId: unknown) {
  const path = "/wow/dezuvad/act/period-delivery";
  const route = "#/address?&type=freezer";
  const start = forEnvironment({
    test: `//${testActivityHost}${path}-test${route}&zvh_hideNav=1`,
    preRelease: `//${preReleaseActivityHost}${path}${route}&zvh_hideNav=1`,
    production: `//${mallActivityHost}${path}${route}`,
  });
  // The base address supplies the protocol that `start` leaves out. The added parameters follow
  // the `#`, so they belong to the route within the page, and `url.origin` isn't affected by them.
  return new URL(
    `${start}&hideBackIcon=1&sellerId=${sellerId}&from=${encodeURIComponent(location.href)}`,
    location.href,
  );
}

/** The supermarket's page of stores and pickup freezers, in a frame. */
export class StoreChooser {
  private storeCover?: Cover;

  constructor(private product: Product) {}

  open() {
    if (this.storeCover) return this.storeCover.show();
    waitForModule("detail-m/widgets/cover/index", (CoverClass) =>
      this.product.onLoad("seller", ({ userId }) => {
        // Two quick taps can both get here before a cover exists. The second finds the first
        // one's, so there is one frame and one message listener.
        this.storeCover ??= this.create(CoverClass, chooserUrl(userId));
        this.storeCover.show();
      }),
    );
  }

  private create(CoverClass: typeof Cover, url: URL) {
    window.addEventListener("message", ({ origin, data }: MessageEvent<unknown>) => {
      // Other frames and scripts can post to this window as well, so messages count only from the
      // chooser's origin and only as objects.
      if (origin !== url.origin || !isObject(data)) return;
      const { storeId, freezerId, areaId } = data;
      // The page also posts what its own scripts have to say.
      if (!storeId && !freezerId && !areaId) return;
      const onChanged = () => {
        confirmChange();
        this.storeCover?.hide();
      };
      // The cover is hidden in the success callback, so after a failed query it stays open for
      // another choice.
      this.product.querySkip({ storeId, freezerId, areaId }, onChanged, reportFailedChange);
    });
    const title = "选择门店";
    const contentBody = element("iframe", { src: url.href, title });
    return new CoverClass({
      title,
      hasFooter: true,
      className: "top20",
      contentBody,
      contentFooter: "关闭",
      // The chooser's own steps are entries of the history.
      disableRoute: true,
    });
  }
}
