// For the marketplace's PC market pages: tells TESSEL where their widgets lie, and records the use of their tabs.
import { pageFramework, type Tessel } from "../../platform/tessel/page-framework";
import { marketTabChecksum } from "../../shared/settings/analytics";
import { assetsHost } from "../../shared/settings/cdn";

declare global {
  interface Window {
    /** Set by the first copy of this script on a page. */
    g_market_tabs_tracked?: true;
  }
}

const widgetFolder = "vndqc/market/1.3.24/";
/** A pointer that only passes over a tab is gone sooner. */
const hoverMs = 300;

function configureWidgets(framework: Tessel) {
  const today = new Date();
  const tag = `${today.getFullYear()}${today.getMonth()}${today.getDate()}`;
  const modules: Record<string, { alias: string[] }> = {};
  for (const name of ["ctrl", "msg", "getHelper", "xctrl"]) {
    modules[`market/${name}`] = { alias: [widgetFolder + name] };
  }
  const packages = [{ name: "vosk", tag, path: `//${assetsHost}/${widgetFolder}`, charset: "gb2312" }];
  framework.config({ combine: true, packages, modules });
}

function watchTabs({ one }: Tessel["Node"]) {
  function record(tab: HTMLElement) {
    if (!window.g_SPM) return;
    const { a, b, c } = window.g_SPM.getParam(tab);
    const index = one(tab)?.attr("data-tab-index") ?? "";
    const moduleName = one(tab)?.parent(".J_Module")?.attr("data-name") ?? "";
    const gokey = `tab=${index}&page=${a}+${b}&space=${a}+${b}+${c}&divname=${moduleName}`;
    window.tallyx?.record?.("/vndqmarket.2014.1", "", gokey, marketTabChecksum);
  }

  let hoverTimer: ReturnType<typeof setTimeout> | undefined;
  one(document)
    ?.delegate("mouseenter", ".J_spm_tab_mouseenter", (event) => {
      clearTimeout(hoverTimer);
      hoverTimer = setTimeout(record, hoverMs, tabOf(event));
    })
    .delegate("mouseleave", ".J_spm_tab_mouseenter", () => clearTimeout(hoverTimer))
    .delegate("mousedown", ".J_spm_tab_mousedown", (event) => record(tabOf(event)));
}

/** The event's target, unless that is only an icon or a label inside the marked tab. */
const tabOf = ({ target, currentTarget }: Record<"target" | "currentTarget", HTMLElement>) =>
  target.hasAttribute("data-tab-index") ? target : currentTarget;

if (!window.g_market_tabs_tracked) {
  const framework = pageFramework();
  window.g_market_tabs_tracked = true;
  configureWidgets(framework);
  framework.use("node", (_: unknown, node: Tessel["Node"]) => watchTabs(node));
}
