/*
 * Shows whether the item is a favourite and lets a tap add or remove it. With a login, a check at
 * the start fetches the state; taps then send the add or delete request, and `mark` writes the
 * outcome to both `isFaved` and the cell. The next tap reads `isFaved` to choose its direction.
 * Failures are tracked, and those of a tap that end in `fail` are also shown to the buyer.
 */
import {
  gateway,
  hideLoading,
  isSet,
  mallTtid,
  pageApp,
  readFailure,
  recordClick,
  showLoading,
  toast,
  track,
} from "../kit";
import type { Product } from "../model/product";

const defaultFailure = "请求失败，请稍后再试";

// What writes is a POST: the gateway client never repeats one that may have been carried out.
const apis = {
  check: { api: "com.vendaro.mcl.fav.checkcollect", v: "2.0" },
  add: { api: "com.vendaro.mcl.fav.addCollect", v: "2.0", type: "POST" },
  del: { api: "com.vendaro.mcl.fav.delCollects", v: "1.0", type: "POST" },
};

/** Resolves with whether the item is a favourite now. */
async function call(operation: keyof typeof apis, ids: object) {
  track(`gatx.fav.${operation}`, "bat");
  const request = { ...apis[operation], data: { ...ids, favType: 1 }, ttid: mallTtid };
  const { data } = await gateway().H5Request<{ isFav?: boolean | string }>(request);
  // A response without `isFav` counts as false. The value can also be a string such as "false",
  // which is truthy, so readers go through `isSet` instead of testing it directly.
  return data?.isFav ?? false;
}

const trackFailure = (operation: keyof typeof apis) =>
  track(`gatx.fav.${operation}.fail`, `gatx.fav.${operation}`, { type: "error" });

/** The bar's favourite cell. */
export default class FavToggle {
  readonly product: Product;
  readonly $el?: HTMLElement;
  isFaved: boolean | string = false;
  /** After a tap, the start check's response is out of date. */
  private wasTapped = false;

  constructor({ product = pageApp().product, $el }: { product?: Product; $el?: HTMLElement }) {
    this.product = product;
    this.$el = $el;
    // Without a cell there is nothing to mark or tap, so no request is sent either.
    if (!$el) return;
    this.initView();
    this.initEvent();
  }

  private initView() {
    pageApp().onLoad(() =>
      this.product.onLoad(["item", "isLogin"], ({ itemId }, isLogin) => {
        if (!isLogin) return;
        call("check", { itemId: String(itemId) }).then(
          (isFaved) => this.wasTapped || this.mark(isFaved),
          () => trackFailure("check"),
        );
      }),
    );
  }

  private initEvent() {
    this.$el?.addEventListener("click", (event) => {
      pageApp().wechatPreventDefault(event);
      pageApp().requireLogin(() =>
        this.product.onLoad("item", ({ itemId }) => {
          // Set inside the login callback and before the request goes out, so a tap that never
          // gets past the login leaves the start check valid.
          this.wasTapped = true;
          showLoading();
          if (isSet(this.isFaved)) this.remove(String(itemId));
          else this.add(String(itemId));
        }),
      );
    });
  }

  private async add(itemId: string) {
    try {
      // The response isn't read: an add that resolves counts as a favourite, whatever `isFav`
      // says.
      await call("add", { itemId });
      this.finish(true);
    } catch (failure) {
      const { result, needsLogin, message } = readFailure(failure);
      const isDouble = result.includes("ALREADY_COLLECT");
      // "ALREADY_COLLECT" means that the wanted state is already there, so the cell is marked,
      // although the buyer still gets a message and the call is tracked as a failure. It is tested
      // before the login case, so it wins if both apply.
      if (isDouble) this.mark(true);
      else if (needsLogin) return pageApp().login();
      this.fail("add", isDouble ? "您已经收藏过了，请不要重复收藏" : message || defaultFailure);
    }
  }

  private remove(itemIds: string) {
    // Here the response decides: `isFav: "false"` unmarks the cell, while a true value would leave
    // it marked.
    call("del", { itemIds }).then(
      (isFaved) => this.finish(isFaved),
      () => this.fail("del", defaultFailure),
    );
  }

  private finish(isFaved: boolean | string) {
    this.mark(isFaved);
    hideLoading();
    // The one log key serves both directions.
    recordClick("fav-add");
  }

  private fail(operation: "add" | "del", message: string) {
    hideLoading();
    toast(message);
    trackFailure(operation);
  }

  private mark(isFaved: boolean | string) {
    this.isFaved = isFaved;
    this.$el?.classList.toggle("faved", isSet(isFaved));
    const label = this.$el?.querySelector("span");
    if (label) label.textContent = isSet(isFaved) ? "已收藏" : "收藏";
  }
}
