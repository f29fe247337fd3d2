import {
  dataModuleId,
  type ElevatorEntry,
  type ModuleId,
  type ModuleInfo,
  type PageInfo,
} from "../../pagedata/api";
import { type ComponentType, type Driver, h, render } from "../../platform/components";
import type { RowEdit } from "../../platform/contracts/floors";
import type { DeviceLevel } from "../../shared/apps/device-level";
import type { Foreign } from "../../shared/foreign";
import type { Url } from "../../shared/urls/url";
import { keepPlace } from "../../shared/visitor-place";
import { findOrCreate } from "../base/find-or-create";
import { getDeviceLevel } from "../components/container/device-level";
import type { PageTiming } from "../core/page-timing";
import { type IfAllFail, loadScreenModules } from "../core/screen-modules";
import { driver } from "../driver/component-driver";
import type { PageRow } from "../rows/module-row";
import { editRows } from "../rows/row-edits";
import { FloorTitleRows } from "./floor-title-rows";
import { PageApp, type PageHandle, type PageProps } from "./tree/page-app";

const positionOf = ({ moduleInfo }: PageRow) => moduleInfo.index ?? 0;

/** Usually the new rows go to the end, but those of a late module find the ones below it already there. */
function placeRows(shown: PageRow[], added: PageRow[]) {
  const rows = shown.slice();
  for (const row of added) {
    let place = rows.length;
    while (place > 0 && positionOf(rows[place - 1]!) > positionOf(row)) place--;
    rows.splice(place, 0, row);
  }
  return rows;
}

/** Keeps the rows of a component page, and the one tree that shows them. */
abstract class ComponentPageView {
  floorTitle = new FloorTitleRows();
  appRef: { current: PageHandle | null } = { current: null };
  /** All rows that have been drawn, in the page's order. */
  allModRows: PageRow[] = [];
  deviceLevel: DeviceLevel = "";
  pageProps: PageProps = {};
  allUI: ElevatorEntry[] = [];
  /** Modules that have hidden their floor title, or shown one of their own. */
  protected titledModuleIds = new Set<string>();
  /** Hands over the rows of a module that are still held back. */
  releaseHeldRows?: (module: ModuleInfo) => PageRow[];

  constructor(
    pageInfo: PageInfo,
    public pageUrl: string,
    public pageUrlObj: Partial<Url>,
    public logPerf: PageTiming,
    PullRefresh: ComponentType<{ onRefresh(): void }>,
    disablePullRefresh = true,
  ) {
    getDeviceLevel().then((level) => {
      this.deviceLevel = level;
    });
    // The empty tree stands before the data comes, so that the first screen is only an update.
    this._renderPage({ pageInfo, PullRefresh, disablePullRefresh });
  }

  showErrorPage() {
    this.appRef.current?.showErrorPage("offline");
  }

  renderFirstScreenRows(props: PageProps) {
    this.initPage();
    keepPlace(() => this._renderPage(props));
  }

  /** Its rows may belong above those that the visitor is looking at: code comes in any order. */
  renderFellowScreenRows(props: PageProps) {
    keepPlace(() => this._renderPage(props));
  }

  abstract initPage(): void;
  abstract rootContainer(): Element;
  abstract getDriver(): Driver;
  abstract checkHydrate(): boolean;

  /** `modRows` are added to the page's; any other property that is given replaces the earlier one. */
  _renderPage({ modRows, ...props }: PageProps) {
    const { pageProps } = this;
    for (const [name, value] of Object.entries(props)) {
      if (value !== undefined) Object.assign(pageProps, { [name]: value });
    }
    if (modRows) {
      const rows = this.floorTitle.parse(modRows, pageProps.pageInfo?.theme);
      if (props.hasFsDataCache) this.renewFloorTitles(rows);
      this.allModRows = props.hasFsDataCache ? rows : placeRows(this.allModRows, rows);
      pageProps.modRows = this.allModRows;
    }
    if (props.allUI) this.allUI = props.allUI;
    pageProps.pageUrlObj = this.pageUrlObj;

    if (this.appRef.current) {
      pageProps.isHydrating = false;
      this.appRef.current.updateData({ ...pageProps });
      // These tell of one screen; the others hold until there are new ones.
      pageProps.emptyRowModIds = undefined;
      pageProps.hasFsDataCache = undefined;
      return;
    }
    const hydrate = this.checkHydrate();
    // The server's markup stays until there are rows to take it over.
    if (hydrate && !pageProps.modRows?.length) return;
    pageProps.isHydrating = hydrate;
    render(h(PageApp, { ...pageProps, ref: this.appRef }), this.rootContainer(), {
      driver: this.getDriver(),
      hydrate,
    });
  }

  /** A bar at the page's bottom stands outside the list, and has nothing above it. */
  hasRowsBelow({ index = 0 }: ModuleInfo) {
    return this.allModRows.some(
      (row) => positionOf(row) > index && row.moduleClass?.modulePosition !== "bottom",
    );
  }

  /**
   * A fresh first screen takes the place of the stored one. Modules that have hidden their title, or made one, start
   * anew and say again what holds; the others go on with their new data.
   */
  private renewFloorTitles(rows: PageRow[]) {
    for (const row of rows) {
      const { uuid, moduleId } = row.moduleInfo;
      const ids = [row.rowId, uuid, moduleId].map((id) =>
        String(id).replace(this.floorTitle.floorTitleSurfix, ""),
      );
      row.isRenewed = ids.some((id) => this.titledModuleIds.has(id));
    }
    this.titledModuleIds.clear();
    window.dispatchEvent(new Event("floorTitlesRenewed"));
  }

  /** Where a module's rows start, by either of its ids, and how many it has. */
  _getCellPosition(rows: PageRow[], moduleId: ModuleId) {
    const isStart = ({ rowIndex, moduleInfo }: PageRow) =>
      rowIndex === 0 &&
      [dataModuleId(moduleInfo), moduleInfo.moduleId].some((id) => String(id) === String(moduleId));
    const index = rows.map(isStart).lastIndexOf(true);
    return { index, length: rows[index]?.moduleInfo.cellLength ?? 0 };
  }

  /** Applies the event `optCell`, by which a module appends, replaces or removes rows of its own. */
  protected editModuleRows({ moduleId, option }: RowEdit) {
    if (!moduleId || !option?.optType || !Array.isArray(option.data)) return;
    const { index } = this._getCellPosition(this.allModRows, moduleId);
    const moduleInfo = this.allModRows[index]?.moduleInfo;
    if (!moduleInfo) return;

    // An edit counts among all the module's rows. If some are held, those on the page are its last.
    const rows = [...this.allModRows.slice(index), ...(this.releaseHeldRows?.(moduleInfo) ?? [])];
    const optType = option.data.length ? option.optType : "update";
    editRows(rows, { moduleId: String(dataModuleId(moduleInfo)), option: { ...option, optType } });
    this.allModRows = [...this.allModRows.slice(0, index), ...rows];
    this._renderPage({ modRows: [] });
  }
}

export class WebComponentPageView extends ComponentPageView {
  // Declared only: the base's constructor sets it, before the fields of this class would be.
  declare mosaikoPageEl?: HTMLElement;
  private isListening = false;

  constructor(pageInfo: PageInfo, pageUrl: string, pageUrlObj: Partial<Url>, perf: PageTiming) {
    super(pageInfo, pageUrl, pageUrlObj, perf, () => null);
  }

  initPage() {
    if (this.isListening) return;
    this.isListening = true;
    window.addEventListener("optCell", ({ detail }) => detail && this.editModuleRows(detail));
    for (const name of ["hideFloorTitle", "customTitleCreated"] as const) {
      window.addEventListener(name, ({ detail }) => {
        if (detail?.moduleId) this.titledModuleIds.add(String(detail.moduleId));
      });
    }
  }

  rootContainer() {
    this.mosaikoPageEl ??= this._createMosaikoPageDom();
    return this.mosaikoPageEl;
  }

  checkHydrate() {
    return !!document.querySelector(".mui-mosaiko-page .client-ssr-page div");
  }

  getDriver() {
    return driver;
  }

  getModulesInstance(
    modules: ModuleInfo[],
    ifAllFail?: IfAllFail,
    onLate?: (index: number, exports: Foreign) => void,
  ) {
    const isShown = !this.appRef.current && this.checkHydrate();
    return loadScreenModules(this._getModName(modules), { ifAllFail, isShown, onLate });
  }

  _createMosaikoPageDom() {
    const className = this.checkHydrate() ? "client-ssr-page" : "mui-mosaiko-page";
    return findOrCreate(document.body, `.${className}`, { class: className });
  }

  _getModName(modules: ModuleInfo[]) {
    const entry =
      window.__detectedDevice === "pc" ? "index-pc" : window.__supportsES6 ? "index-es6" : "index";
    return modules.map(({ fullName }) => `${fullName}/${entry}`);
  }
}
