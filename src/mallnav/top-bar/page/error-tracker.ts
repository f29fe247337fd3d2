import { pageFramework } from "../../../platform/tessel/page-framework";
import { accessibilityHost } from "../../../shared/settings/top-bar";
import type { TopBar } from "../kernel";
import { scriptRelease, withDomModule } from "../outside-scripts";
import { olderAssetUrl } from "../util/urls";

const tabKeyCode = 9;
/** From so many on, the visitor gets around by keyboard. */
const reportedTabCount = 10;

export function startErrorTracker(bar: TopBar) {
  const framework = pageFramework();
  framework.ready(() => {
    if (!window.Faultline)
      withDomModule(() => framework.getScript(olderAssetUrl("/vndq/tracker/1.0.19/index.js")));
    framework.use(`vndqc/tracker/${scriptRelease(bar, "fn-tracker")}/index`);
  });
}

export function startKeyboardProbe() {
  let tabCount = 0;
  function count({ keyCode }: KeyboardEvent) {
    if (keyCode !== tabKeyCode || ++tabCount < reportedTabCount) return;
    window.removeEventListener("keydown", count);
    const category = location.host + location.pathname;
    window.Faultline?.send({ url: `http://${accessibilityHost}`, category, sampling: 1 });
  }
  pageFramework().ready(() => window.addEventListener("keydown", count));
}
