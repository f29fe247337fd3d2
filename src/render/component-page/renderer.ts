import "../components/container/behavior-assist";
import type { ModuleData, ModuleInfo, PageDocument, PageInfo, SysInfo } from "../../pagedata/api";
import { keepPlace } from "../core/lifecycle/visitor-place";
import { PageShell } from "../core/page-shell";
import { componentBuild } from "./build";
import { firstScreenBudget } from "./first-screen-budget";
import { WebComponentPageView } from "./page-view";
import { RowManager } from "./row-manager";

/** The page program of pages whose modules are components. */
export default class ComponentPageRenderer extends PageShell {
  moduleManager = new RowManager();
  pageRender = new WebComponentPageView(
    { theme: this._getPageTheme() },
    this.pageUrl,
    this.pageUrlObj,
    this.perf,
  );
  /** Of the first screen; it holds for all. */
  sysInfo: SysInfo | null = null;

  constructor() {
    super(componentBuild);
    this.pageRender.releaseHeldRows = (module) => this.moduleManager.release(module);
    window.addEventListener("onFirstScreenDomReady", () => this.logFirstScreenDrawn());
  }

  async renderFirstScreen(screen: PageDocument, done: () => void) {
    const { modules, data, pageInfo, sysInfo, allUI, hasMoreModules } = screen;
    this.sysInfo = sysInfo ?? null;
    const budget = this.wantsWholeScreen() ? undefined : firstScreenBudget(this.pageRender.checkHydrate());
    const [modRows, emptyRowModIds] = await this._getRenderRows(
      modules,
      data,
      pageInfo,
      sysInfo,
      budget,
      // Until then, the stored first screen is whole.
      () => this.moduleManager.reset(),
    );
    keepPlace(() =>
      this.pageRender.renderFirstScreenRows({
        modRows,
        hasMoreModules,
        devicePerf: this.pageRender.deviceLevel,
        allUI,
        pageInfo,
        emptyRowModIds,
        hasFsDataCache: screen.hasFsDataCache === true,
      }),
    );
    done();
  }

  override onFellowScreenReady() {
    super.onFellowScreenReady();
    this.releaseHeld();
  }

  releaseHeld() {
    this._renderDelayRows();
  }

  async renderFellowScreen(screen: PageDocument | "end") {
    if (screen === "end") return;
    const { modules, data, pageInfo = window.$mosaiko, hasMoreModules } = screen;
    const [modRows, emptyRowModIds] = await this._getRenderRows(
      modules,
      data,
      pageInfo,
      this.sysInfo ?? undefined,
    );
    const devicePerf = this.pageRender.deviceLevel;
    this.pageRender.renderFellowScreenRows({ modRows, hasMoreModules, devicePerf, pageInfo, emptyRowModIds });
  }

  async _getRenderRows(
    modules: ModuleInfo[] = [],
    data?: ModuleData,
    pageInfo?: PageInfo,
    sysInfo?: SysInfo,
    budget?: number,
    onLoaded?: () => void,
  ) {
    const { moduleManager, pageRender } = this;
    const classes = await pageRender.getModulesInstance(modules);
    onLoaded?.();
    return moduleManager.getRenderRows(
      modules,
      classes,
      data,
      pageInfo,
      sysInfo,
      budget,
      pageRender.deviceLevel,
    );
  }

  _getPageTheme(pageInfo?: PageInfo) {
    return {
      backgroundColor: this._getPageBgColor(pageInfo) || "transparent",
      enableBaseColor: "true",
      backgroundImageUrl: this._getPageBgImage(pageInfo),
    };
  }

  _renderDelayRows() {
    const [modRows] = this.moduleManager.getRenderRows([]);
    if (!modRows.length) return;
    const devicePerf = this.pageRender.deviceLevel;
    this.pageRender.renderFellowScreenRows({ modRows, devicePerf, pageInfo: window.$mosaiko });
  }
}
