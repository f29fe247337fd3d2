import { pageFramework } from "../../../platform/tessel/page-framework";
import type { TopBar } from "../kernel";
import { withDomModule } from "../outside-scripts";

const minExplorerVersion = 8;

/** A page that constructs one asks visitors with an old browser to update it. */
class BrowserUpdate {
  constructor() {
    const { ready, use, UA } = pageFramework();
    const showNotice = () => use("vndqc/browser-updater/1.4.1/", (_, updater) => updater.show());
    ready(() => {
      if (UA.ie && UA.ie < minExplorerVersion) withDomModule(showNotice);
    });
  }
}

export const startBrowserNotice = (bar: TopBar) => bar.exports("fn-browser-update", BrowserUpdate);
