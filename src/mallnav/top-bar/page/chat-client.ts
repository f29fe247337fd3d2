import { pageFramework } from "../../../platform/tessel/page-framework";
import type { TopBar } from "../kernel";
import { scriptRelease, withDomModule } from "../outside-scripts";
import { pageConfig } from "../util/environment";
import { olderAssetUrl } from "../util/urls";

const retryMs = 1000;
const maxRetries = 10;

export function startChatClient(bar: TopBar) {
  const framework = pageFramework();
  const { appId } = pageConfig();
  const query = framework.unparam(location.search.slice(1));
  const isWanted = (appId && Number(appId) !== -1) || "tstart" in query || "tdog" in query;
  if (!isWanted) return;

  const version = (bar.v["fn-webchvq"] = scriptRelease(bar, "fn-webchvq"));
  function load() {
    if (!window.Light) framework.getScript(olderAssetUrl(`/vndqc/webchvq/${version}/webchvq-min.js`));
  }

  // The page may be loading the DOM module itself.
  let retries = 0;
  framework.ready(function check() {
    if (!framework.DOM && retries++ < maxRetries) framework.later(check, retryMs);
    else withDomModule(load);
  });
}
