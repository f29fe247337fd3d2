/*
 * Picks a renderer module by seller type and lets it draw the description, starting deferred. A
 * failed load leaves a retry notice that runs the same load again.
 */
import type { App } from "../app/app";
import { fill, loadModule, retryNotice, track } from "../kit";
import { startDeferred } from "./content-module";

export default function description(el: HTMLElement, _config: object, app: App) {
  function load() {
    app.product.onLoad("seller", ({ sellerType }) =>
      loadModule(
        sellerType === "B" ? "detail-m/mods/module-desc/desc" : "detail-m/mods/module-desc/dzvqdesc",
        (Renderer) => new Renderer({ app, el }),
        () => fill(el, retryNotice("商品详情加载失败", load)),
      ),
    );
  }

  // The show is tracked just for a start caused by scrolling, not for one at page load.
  startDeferred(el, app, (isInView) => {
    load();
    if (isInView) track("desc.show", "app.init");
  });
}
