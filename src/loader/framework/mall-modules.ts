/*
 * Builds the module table that the framework is configured with, so that dependencies are known
 * before a module's file arrives. The ids are written as short lists for each package and expanded
 * to full ids. `mallModules` then pairs each id with its entry in `requires`, or with `dom` and
 * `event` where it has none.
 */
import { wordsOf } from "../../platform/tessel/words";

/**
 * `inPackage("share", "index model")` gives `mui/share/index` and `mui/share/model`. The entries
 * may run over several lines, and may hold slashes or an extension.
 */
const inPackage = (name: string, entries: string) => wordsOf(entries).map((entry) => `mui/${name}/${entry}`);

/**
 * A module gets an entry in the table only if its id is listed here; a key in `requires` alone has
 * no effect. Ids with nothing after the package name are written in full. Case matters:
 * `mui/globalModule` and the modules under `mui/globalmodule/` are different ids.
 */
const ids = [
  ...inPackage(
    "mallbar",
    `index mallbar-guide mallbar-item model plugin-asset plugin-brand plugin-cal plugin-cart
    plugin-charge plugin-example plugin-favor plugin-foot plugin-live plugin-my plugin-nav plugin-prof
    plugin-promotion plugin-qrcode plugin-top plugin-trip plugin-ue plugin-worth prof-muying store
    util`,
  ),
  ...inPackage("button", "index"),
  ...inPackage("msg", "index"),
  "mui/hybrid",
  ...inPackage("share", "index model seed share_pc"),
  ...inPackage("brandbar", "brandbar-m brandbar fly utils"),
  ...inPackage("bottombar", "bottombar"),
  ...inPackage(
    "searchbar",
    `base index instance/dezuvad-m instance/dezuvad instance/default-m instance/default instance/detail
    instance/h5 instance/hk instance/list-m instance/native instance/lmrhk plugin/history4Mb
    plugin/hq4Mb plugin/hq4Pc plugin/hubaccess plugin/inShop plugin/login4Mb plugin/placeholder
    plugin/popSearchBar plugin/spm template/act template/cat template/history template/hq4Mb
    template/index template/meetingPlace template/meetingPlace4Mb plugin/history/cloud
    plugin/history/index plugin/history/localBridge plugin/history/remoteBridge plugin/history/storage`,
  ),
  ...inPackage("minilogin", "index seed"),
  ...inPackage("storage", "basic index proxy util xd index.xtpl"),
  ...inPackage(
    "minicart",
    `fly fullext minicart minicartext model modelext proxy util dezuvad/cart trip/cart trip/cartext
    trip/fullext`,
  ),
  ...inPackage("code-tracker", "report lib/tip treechart report/detail report/monitor report/view"),
  ...inPackage("app-guide", "main model tpl"),
  ...inPackage("view-port-listen", "index"),
  ...inPackage("overlay", "alert confirm dialog index prompt tip/index"),
  ...inPackage("global-nav", "index"),
  ...inPackage("tabs", "index sticky"),
  ...inPackage("cover", "index sliding-menu/index"),
  ...inPackage("city-selector", "index"),
  ...inPackage("lib", "az flipsnap gccpm seed"),
  ...inPackage("prompt", "loading indicator/index"),
  ...inPackage(
    "nav-tab",
    `index gatx sync xtpl/index/banner.xtpl xtpl/index/container.xtpl xtpl/index/list.xtpl
    xtpl/index/menu.xtpl xtpl/index/nav.xtpl xtpl/gatx/container.xtpl xtpl/gatx/list.xtpl
    xtpl/gatx/menu.xtpl xtpl/gatx/nav.xtpl xtpl/sync/container.xtpl xtpl/sync/menu.xtpl
    xtpl/sync/nav.xtpl`,
  ),
  ...inPackage("smartbanner", "index"),
  "mui/smart-banner",
  ...inPackage("pushwindow", "index index.xtpl"),
  ...inPackage("backtop", "index"),
  ...inPackage("globalmodule", "global-mod-m global-mod-pc global-mod"),
  "mui/globalModule",
];

/**
 * Short names, which become ids such as `mui/mallbar/plugin-prof` among the needs of the bar's
 * index. The package also lists plugins that the index doesn't require, such as `plugin-trip`, so
 * adding one to the ids above doesn't add it here.
 */
const sideBarPlugins = wordsOf("prof asset brand live foot top ue qrcode favor charge cart nav worth");
/**
 * Two entries below share this very array, so changing it in place for one would change the other.
 */
const pcGlobalNeeds = wordsOf("dom event ajax cookie json");

/** The modules that need more, or other things, than `dom` and `event`. */
const requires: Record<string, string[]> = {
  "mui/mallbar/index": [
    ...wordsOf("base event node anim ua swf dom cookie ajax xtemplate"),
    ...inPackage("mallbar", "conf util model mallbar-item store mallbar.css mallbar-tab.css mallbar-guide"),
    ...sideBarPlugins.map((name) => `mui/mallbar/plugin-${name}`),
  ],
  "mui/mallbar/store": ["mui/mallbar/conf", "mui/mallbar/util", "mui/storage/index"],
  "mui/share/index": ["dom", "event", "node", "mui/hybrid"],
  "mui/minilogin/index": ["mui/overlay/dialog", "io"],
  "mui/prompt/indicator/index": ["dom", ...inPackage("prompt", "css/loading.css css/indicator/index.css")],
  "mui/globalmodule/global-mod-m": ["dom", "event", "cookie", "mui/prompt/indicator/index"],
  "mui/globalmodule/global-mod-pc": pcGlobalNeeds,
  "mui/globalmodule/global-mod": ["dom", "event", "cookie"],
  "mui/globalModule": pcGlobalNeeds,
};

/** The mall's interface modules, and what each one needs. */
export function mallModules() {
  const modules: Record<string, { requires?: string[]; alias?: string }> = {};
  // A list in `requires` replaces the default and isn't added to it: `mui/minilogin/index` gets
  // the dialog and `io`, without `dom` or `event` of its own.
  for (const id of ids) modules[id] = { requires: requires[id] || ["dom", "event"] };
  // Must come after the loop, which has given `mui/hybrid` the default needs. The new entry
  // replaces that one whole, so the id is left with an alias and no `requires`.
  modules["mui/hybrid"] = { alias: "mui/hybrid/index" };
  return modules;
}
