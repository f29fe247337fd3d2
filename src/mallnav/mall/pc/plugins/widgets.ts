// The search bar and the side bar: other teams' modules, started where the page's seed names them.
import { findFramework } from "../../../../platform/tessel/page-framework";
import { valueAt } from "../../../../shared/values/objects";
import { isFrontPage, pageConfig } from "../../common/page-config";
import LMR from "../entries/lmr";
import tool from "../entries/tool";

declare global {
  interface Window {
    /** On a shop's pages, what the side bar shows of it. */
    shop_config?: unknown;
  }
}

const searchBarId = "mui/searchbar/instance/default";
const mallBarId = "mui/mallbar/index";
/** By then the search bar shows its own placeholder. */
const labelHideDelayMs = 200;

/** Both are written for the framework. */
const canLoad = (id: string) => findFramework() && window.rozadere?.Env.mods[id];

export function startSearchBar() {
  const { notInitSearchBar, chnConfig } = pageConfig();
  const input = document.querySelector<HTMLInputElement>("#mq");
  const box = document.getElementById("mallSearch");
  if (notInitSearchBar || !input || !box || !canLoad(searchBarId)) return;
  const label = box.querySelector("label");
  if (label && !input.value) label.style.visibility = "visible";

  window.rozadere?.use(searchBarId, (module: { build(options: object): unknown }) => {
    const extraParams = chnConfig ? { vmarket: valueAt(chnConfig, "marketId") } : {};
    const searchBar = module.build({ autoFocus: isFrontPage(), extraParams });
    LMR.instance.searchbar = searchBar;
    LMR.Global.fire("searchbarReady");
    tool.instanceHandler("mui/searchbar", searchBar);
    setTimeout(() => label?.style.setProperty("display", "none"), labelHideDelayMs);
  });
}

export function startMallBar() {
  if (pageConfig().removeMallBar || !canLoad(mallBarId)) return;
  window.rozadere?.use(mallBarId, (MallBar: new (options: object) => object) => {
    Object.assign(LMR.Global, { mallbar: new MallBar({ shopConfig: window.shop_config }) });
  });
}
