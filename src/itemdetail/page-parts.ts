// What the shell and the program both have to know.

/** In the order in which the boot takes them. */
export const bootModules = [
  "detail-m/app",
  "detail-m/model/index",
  "detail-m/mods/action-bar/index",
  "detail-m/mods/trade/index",
  "detail-m/mods/head/index",
  "detail-m/mods/content/index",
];

/** The page's column from top to bottom, by card. */
export const column = [
  ["prom", "activity"],
  ["sku", "delivery", "props"],
  ["related"],
  ["review"],
  ["askall"],
  ["shop"],
  ["recommend"],
  ["desc"],
];

/** Content modules that draw outside the column. */
export const floatingModules = ["recommend-down", "smartjump"];

export const contentModuleId = (name: string) => `detail-m/mods/module-${name}/index`;

/** On the root element, it reveals the shell's notice. */
export const startFailedClass = "start-failed";

export const serviceWorkerPath = "/item-sw.js";
