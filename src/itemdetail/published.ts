/*
 * Lists what is published for the item page and turns the lists into one table in the shape of
 * `PublishedTable`. Each module is a short tuple in one of two lists, and the list it stands in
 * decides whether it carries the `bare` flag. `toModule` names the tuple's fields and adds the
 * release. The table and `moduleIds` are both taken from the same joined array, so a row added to
 * either list reaches both.
 */
import type { PublishedModule, PublishedTable } from "../../build/published.ts";

/**
 * The id and the entry are both strings, so a row with the two swapped still compiles. They often
 * differ in wording: "detail-m/mods/sku/index" has its source in "sku-panel/sku-panel.ts".
 */
type Row = [id: string, entry: string, budget: number];

/**
 * Shared by the modules and the scripts, so changing it gives all of them a new release at once.
 */
const release = "1.0.0";

/** Their default export is their whole value: a class, or a function. */
const bare: Row[] = [
  ["detail-m/app", "app/index.ts", 7.9],
  ["detail-m/model/model", "store/model.ts", 1.7],
  ["detail-m/model/index", "model/index.ts", 11],
  ["detail-m/model/bundleItem", "model/bundle-item.ts", 1.7],
  ["detail-m/mods/trade/index", "trade/trade-module.ts", 9.2],
  ["detail-m/mods/head/index", "head/head.ts", 1.5],
  ["detail-m/mods/sku/index", "sku-panel/sku-panel.ts", 3.5],

  ["detail-m/mods/action-bar/index", "action-bar/action-bar.ts", 1.1],
  ["detail-m/mods/action-bar/index.xtpl", "action-bar/template.ts", 0.9],
  ["detail-m/mods/action-bar/banner", "action-bar/banner.ts", 1.8],
  ["detail-m/mods/action-bar/fav", "action-bar/favourite.ts", 1.2],
  ["detail-m/mods/action-bar/switch", "action-bar/switches.ts", 1.7],
  ["detail-m/mods/action-bar/mods", "action-bar/action-modules.ts", 1.1],

  ["detail-m/mods/content/index", "column/content.ts", 0.8],
  ["detail-m/mods/module-prom/index", "column/promotions.ts", 0.8],
  ["detail-m/mods/module-prom/cover", "column/covers/promotions.ts", 0.7],
  ["detail-m/mods/module-activity/index", "column/activity.ts", 0.5],
  ["detail-m/mods/module-sku/index", "column/sku-row.ts", 0.5],
  ["detail-m/mods/module-delivery/index", "column/delivery.ts", 0.8],
  ["detail-m/mods/module-props/index", "column/parameters.ts", 0.6],
  ["detail-m/mods/module-props/cover", "column/covers/parameters.ts", 0.7],
  ["detail-m/mods/module-related/index", "column/related.ts", 0.5],
  ["detail-m/mods/module-review/index", "column/reviews.ts", 1.6],
  ["detail-m/mods/module-askall/index", "column/questions.ts", 1],
  ["detail-m/mods/module-shop/index", "column/shop-card.ts", 1.5],
  ["detail-m/mods/module-shop/cover", "column/covers/qualifications.ts", 0.6],
  ["detail-m/mods/module-recommend/index", "column/recommendations.ts", 1.6],
  ["detail-m/mods/module-recommend-down/index", "column/off-shelf-drawer.ts", 1.9],
  ["detail-m/mods/module-smartjump/index", "column/smart-jump.ts", 0.8],
  ["detail-m/mods/module-desc/index", "column/description.ts", 0.5],
  ["detail-m/mods/module-desc/desc", "description/mall-renderer.ts", 0.9],
  ["detail-m/mods/module-desc/dzvqdesc", "description/plain-renderer.ts", 0.6],

  ["detail-m/widgets/loading/index", "widgets/loading.ts", 0.6],
  ["detail-m/widgets/toast/index", "widgets/toast.ts", 0.5],
  ["detail-m/widgets/cover/index", "widgets/cover.ts", 1.5],
  ["detail-m/widgets/photoSwipe/index", "widgets/photo-viewer.ts", 0.8],
  ["detail-m/widgets/address/index", "widgets/area-chooser.ts", 1.1],
  ["detail-m/widgets/uaddress/index", "widgets/address-chooser.ts", 1],
  ["detail-m/widgets/server/index", "widgets/server-widget.ts", 1.5],
  ["detail-m/widgets/tkq/index", "widgets/tab-statistics.ts", 0.4],
  ["detail-mods/vndq-banner/jump", "widgets/app-banner.ts", 0.7],

  ["mui/custom-event/index", "libraries/events.ts", 0.7],
  ["mui/datalazyload/index", "libraries/lazy-loader.ts", 1.3],
  ["mui/flipsnap/index", "libraries/flipsnap.ts", 0.6],
  ["mui/slider-m/index", "libraries/slider.ts", 1.7],
  ["mui/cover/sliding-menu/index", "widgets/sliding-cover.ts", 0.6],
  ["mui/review-m/instance/detail", "column/covers/review-list.ts", 1.7],
  ["mui/desc-mods/shoprecommend/list.xtpl", "description/shop-list-template.ts", 0.5],
];

/**
 * These modules get no `bare` key at all, rather than one that is false. Stylesheets stand here
 * too, each with an id of its own that ends in .css.
 */
const others: Row[] = [
  ["detail-m/kit/index", "kit/index.ts", 4.7],
  ["detail-m/model/sku-model", "model/sku-model.ts", 1.2],
  ["detail-m/mods/content/module", "column/content-module.ts", 0.7],
  ["detail-m/mods/sku/index.css", "sku-panel/sku-panel.css", 1.1],
  ["detail-m/widgets/cover/index.css", "widgets/overlays.css", 1.2],
  ["detail-m/widgets/address/queryAreaInfo", "widgets/area-service.ts", 0.5],
  ["detail-m/widgets/delivery/index", "widgets/delivery-chooser.ts", 1],
  ["detail-m/widgets/registerSW", "widgets/register-worker.ts", 0.4],

  ["mui/dlp/index", "libraries/data-loader/index.ts", 2],
  ["mui/desc-mods/custommodule/index", "description/custom-images.ts", 1],
  ["mui/desc-mods/custommodule/index.css", "description/custom-images.css", 0.3],
  ["mui/desc-mods/wpimagetext/index", "description/images-and-text.ts", 1],
  ["mui/desc-mods/wpimagetext/index.css", "description/images-and-text.css", 0.3],
  ["mui/desc-mods/shoprecommend/index", "description/shop-list.ts", 0.5],
];

/**
 * Takes only the row, so the index and the array that `map` also passes are ignored.
 */
const toModule = ([id, entry, budget]: Row): PublishedModule => ({ id, release, entry, budget });

/**
 * The bare rows come first, then the others, each in the order of its list. For example, the
 * head's row becomes { id: "detail-m/mods/head/index", release: "1.0.0", entry: "head/head.ts",
 * budget: 1.5, bare: true }. `as const` keeps the flag's type at `true`, where TypeScript would
 * otherwise widen it to boolean. Nothing removes duplicates: an id in both lists would appear
 * twice.
 */
const modules = [...bare.map((row) => ({ ...toModule(row), bare: true as const })), ...others.map(toModule)];

/** For the page's seed. */
export const moduleIds = modules.map(({ id }) => id);

/**
 * The scripts are written out with the same four fields as a module without the flag. Their ids
 * don't enter `moduleIds`, which is made from the modules alone.
 */
export const published: PublishedTable = {
  modules,
  scripts: [
    { id: "item-boot", release, entry: "boot.ts", budget: 1 },
    { id: "item-service-worker", release, entry: "service-worker.ts", budget: 0.8 },
  ],
};
