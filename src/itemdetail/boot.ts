// The page's last script: it makes the model from the two inline documents, and starts all that stands on it.
import { guarded } from "../shared/guarded";
import { reloadLostImages } from "../shared/lost-images";
import { openAnew } from "../shared/open-anew";
import { dailyAssetsHost } from "../shared/settings/cdn";
import { globalItemPreReleaseHost, itemPreReleaseHost, itemTestHost } from "../shared/settings/item-detail";
import { cloneJson } from "../shared/values/parse-json";
import type ActionBar from "./action-bar/action-bar";
import type { App } from "./app/app";
import { installStandbyLoggers } from "./app/standby-loggers";
import type Content from "./column/content";
import type Head from "./head/head";
import type { DetailDocument, SkipData } from "./model/documents";
import type { Product } from "./model/product";
import { bootModules, startFailedClass } from "./page-parts";

declare global {
  interface Window {
    _DATA_Detail?: DetailDocument;
    _DATA_Mdskip?: SkipData;
    /** Written by a server that embeds the page in another flow: "miniBuy". */
    _DATA_Scene?: string;
    /** Another program shows the item. */
    __showDetail2?: unknown;
  }
}

function start(
  AppClass: typeof App,
  ProductClass: typeof Product,
  ActionBarClass: typeof ActionBar,
  _TradeModule: unknown,
  HeadClass: typeof Head,
  ContentClass: typeof Content,
) {
  const { _DATA_Detail: detail = {}, _DATA_Mdskip: skip = null, _DATA_Scene: scene } = window;
  const product = new ProductClass(cloneJson(detail), cloneJson(skip), scene);
  window.app = new AppClass(product);
  for (const Part of [ActionBarClass, HeadClass, ContentClass]) guarded(() => new Part(product), undefined);
}

function boot() {
  const { rozadere: loader } = window;
  const showFailure = () => {
    document.documentElement.classList.add(startFailedClass);
    window.addEventListener("online", () => openAnew());
  };
  installStandbyLoggers();
  if (!loader) return showFailure();
  if ([itemPreReleaseHost, globalItemPreReleaseHost, itemTestHost].includes(location.host)) {
    loader.config({ useDailyAssets: true, dailyAssetsHost });
  }
  // The published module of this id would replace the client that the app configures.
  loader.add("mui/gatx/index", () => window.lib?.gatx);
  loader.use(bootModules, start, showFailure);
}

if (!window.__showDetail2) {
  boot();
  window.addEventListener("online", reloadLostImages);
}
