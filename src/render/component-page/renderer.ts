import "../components/container/behavior-assist";
import type { ModuleInfo, PageDocument, PageInfo, SysInfo } from "../../pagedata/api";
import type { Foreign } from "../../shared/foreign";
import { keepPlace } from "../../shared/visitor-place";
import { PageShell } from "../core/page-shell";
import type { IfAllFail } from "../core/screen-modules";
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
    this.pageRender.releaseHeldRows = (module) => this.moduleManager.release(module);
    window.addEventListener("onFirstScreenDomReady", () => this.logFirstScreenDrawn());
  }

  async renderFirstScreen(screen: PageDocument, done: () => void) {
    const { pageInfo, allUI, hasMoreModules } = screen;
    this.sysInfo = screen.sysInfo ?? null;
    this.moduleManager.number(screen.modules ?? [], true);
    const classes = await this.loadClasses(screen, this.isDrawingCopy ? "give up" : "wait");
    // Until now, the stored first screen was whole.
    this.moduleManager.prevDelayRows = [];
    this.missing.clear();
    const budget = this.wantsWholeScreen() ? undefined : firstScreenBudget(this.pageRender.checkHydrate());
    const [modRows, emptyRowModIds] = this.splitScreen(screen, classes, budget);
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
    const { pageInfo = window.$mosaiko, hasMoreModules } = screen;
    this.moduleManager.number(screen.modules ?? []);
    const [modRows, emptyRowModIds] = this.splitScreen(screen, await this.loadClasses(screen, "go on"));
    const devicePerf = this.pageRender.deviceLevel;
    this.pageRender.renderFellowScreenRows({ modRows, hasMoreModules, devicePerf, pageInfo, emptyRowModIds });
  }

  /** The classes of a screen's modules. One that comes after the screen is shown takes its place there. */
  private loadClasses(screen: PageDocument, ifAllFail: IfAllFail) {
    const { modules = [] } = screen;
    return this.pageRender.getModulesInstance(modules, ifAllFail, (index, exports) => {
      const module = modules[index];
      if (!module || !this.missing.delete(module)) return;
      const [modRows, emptyRowModIds] = this.splitScreen({ ...screen, modules: [module] }, [exports]);
      keepPlace(() => this.pageRender.renderFellowScreenRows({ modRows, emptyRowModIds }));
    });
  }

  private splitScreen({ modules = [], data, pageInfo }: PageDocument, classes: Foreign[], budget?: number) {
    modules.forEach((module, index) => {
      if (!classes[index]) this.missing.add(module);
    });
    return this.moduleManager.getRenderRows(
      modules,
      classes,
      data,
      pageInfo,
      this.sysInfo ?? undefined,
      budget,
      this.pageRender.deviceLevel,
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
