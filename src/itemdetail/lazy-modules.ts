/** The modules that are fetched when they are first needed, with their exports. */
export interface LazyModules {
  "detail-m/mods/sku/index": typeof import("./sku-panel/sku-panel").default;
  "detail-m/mods/module-prom/cover": typeof import("./column/covers/promotions").default;
  "detail-m/mods/module-props/cover": typeof import("./column/covers/parameters").default;
  "detail-m/mods/module-shop/cover": typeof import("./column/covers/qualifications").default;
  "detail-m/mods/module-desc/desc": typeof import("./description/mall-renderer").default;
  "detail-m/mods/module-desc/dzvqdesc": typeof import("./description/plain-renderer").default;
  "detail-m/widgets/cover/index": typeof import("./widgets/cover").default;
  "detail-m/widgets/photoSwipe/index": typeof import("./widgets/photo-viewer").default;
  "detail-m/widgets/address/index": typeof import("./widgets/area-chooser").default;
  "detail-m/widgets/address/queryAreaInfo": typeof import("./widgets/area-service");
  "detail-m/widgets/uaddress/index": typeof import("./widgets/address-chooser").default;
  "detail-m/widgets/tkq/index": typeof import("./widgets/tab-statistics").default;
  "detail-m/widgets/registerSW": typeof import("./widgets/register-worker");
  "detail-mods/vndq-banner/jump": typeof import("./widgets/app-banner").default;
}
