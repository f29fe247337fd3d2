/*
 * Takes a component page from its screens' data to drawn rows. A screen's modules are numbered
 * before their code is awaited, then the row manager splits them and the view draws the rows. What
 * exceeds the first screen's budget stays in the manager until a later screen, the release of held
 * rows or a module's edit takes it out. Modules without code are remembered, and drawn when it
 * arrives.
 */
import "../components/container/behavior-assist";
import type { ModuleData, ModuleInfo, PageDocument, PageInfo, SysInfo } from "../../pagedata/api";
import type { Foreign } from "../../shared/foreign";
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
  /** What the page shows without: these modules' code hasn't come. */
  private missing = new Set<ModuleInfo>();

  constructor() {
    super(componentBuild);
    // An edit has to count the rows still held. Releasing them also takes them out of the manager,
    // so they aren't drawn a second time.
    this.pageRender.releaseHeldRows = (module) => this.moduleManager.release(module);
    window.addEventListener("onFirstScreenDomReady", () => this.logFirstScreenDrawn());
  }

  async renderFirstScreen(screen: PageDocument, done: () => void) {
    const { modules = [], data, pageInfo, sysInfo, allUI, hasMoreModules } = screen;
    this.sysInfo = sysInfo ?? null;
    this.moduleManager.number(modules, true);
    // Infinity holds nothing back, yet still marks this as a first screen for `_getRenderRows`.
    // Otherwise a window of 375 by 500 gives 1200 units, raised to 1600.8 when the server's markup
    // is taken over.
    const budget = this.wantsWholeScreen()
      ? Number.POSITIVE_INFINITY
      : firstScreenBudget(this.pageRender.checkHydrate());
    const [modRows, emptyRowModIds] = await this._getRenderRows(modules, data, pageInfo, sysInfo, budget);
    this.pageRender.renderFirstScreenRows({
      modRows,
      hasMoreModules,
      devicePerf: this.pageRender.deviceLevel,
      allUI,
      pageInfo,
      emptyRowModIds,
      hasFsDataCache: screen.hasFsDataCache === true,
    });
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
    const { modules = [], data, hasMoreModules } = screen;
    this.moduleManager.number(modules);
    const sysInfo = this.sysInfo ?? undefined;
    // Without a budget, rows still held come out too, ahead of this screen's.
    const [modRows, emptyRowModIds] = await this._getRenderRows(modules, data, screen.pageInfo, sysInfo);
    const devicePerf = this.pageRender.deviceLevel;
    const pageInfo = screen.pageInfo ?? window.$mosaiko;
    this.pageRender.renderFellowScreenRows({ modRows, hasMoreModules, devicePerf, pageInfo, emptyRowModIds });
  }

  /**
   * A screen's rows, once its code is there. A module that comes after the screen is shown takes its place there. Only
   * a first screen has a budget.
   */
  async _getRenderRows(
    modules: ModuleInfo[],
    data?: ModuleData,
    pageInfo?: PageInfo,
    sysInfo?: SysInfo,
    budget?: number,
  ) {
    const { moduleManager, pageRender } = this;
    const split = (some: ModuleInfo[], classes: Foreign[], height?: number) =>
      moduleManager.getRenderRows(some, classes, data, pageInfo, sysInfo, height, pageRender.deviceLevel);

    const ifAllFail = !budget ? "go on" : this.isDrawingCopy ? "give up" : "wait";
    const classes = await pageRender.getModulesInstance(modules, ifAllFail, (index, exports) => {
      const module = modules[index];
      // Code for a module that is no longer awaited, such as one of a replaced first screen, is
      // dropped here.
      if (!module || !this.missing.delete(module)) return;
      // The rows that are held back stay so, and those of a module below all that is drawn join them.
      const held = moduleManager.prevDelayRows;
      // Splitting returns whatever is held along with the new rows, so the held ones are set aside
      // first and put back below.
      moduleManager.prevDelayRows = [];
      const [rows, emptyRowModIds] = split([module], [exports]);
      // With modules up to 4 drawn and 5 held, a late 3 is drawn at once, but a late 6 waits.
      // Appending is enough, since the view places rows by position.
      const isHeld = held.length > 0 && !pageRender.hasRowsBelow(module);
      moduleManager.prevDelayRows = isHeld ? [...held, ...rows] : held;
      pageRender.renderFellowScreenRows({ modRows: isHeld ? [] : rows, emptyRowModIds });
    });
    if (budget) {
      // Until now, the stored first screen was whole.
      moduleManager.prevDelayRows = [];
      this.missing.clear();
    }
    // This has to follow the clearing above, which would otherwise forget this screen's own gaps.
    modules.forEach((module, index) => {
      if (!classes[index]) this.missing.add(module);
    });
    return split(modules, classes, budget);
  }

  _getPageTheme(pageInfo?: PageInfo) {
    return {
      backgroundColor: this._getPageBgColor(pageInfo) || "transparent",
      enableBaseColor: "true",
      backgroundImageUrl: this._getPageBgImage(pageInfo),
    };
  }

  _renderDelayRows() {
    // Given no modules and no budget, the manager returns just the held rows and keeps none, so a
    // repeated call draws nothing.
    const [modRows] = this.moduleManager.getRenderRows([]);
    if (!modRows.length) return;
    const devicePerf = this.pageRender.deviceLevel;
    this.pageRender.renderFellowScreenRows({ modRows, devicePerf, pageInfo: window.$mosaiko });
  }
}
