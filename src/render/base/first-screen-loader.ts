import "./rem-layout";
import type { ModuleInfo, PageDocument, PageInfo } from "../../pagedata/api";
import type { Foreign } from "../../shared/foreign";
import { attempt } from "../../shared/guarded";
import type { UnknownRecord } from "../../shared/values/objects";
import { keepPlace } from "../../shared/visitor-place";
import { type IfAllFail, loadScreenModules } from "../core/screen-modules";
import { pageElement } from "./find-or-create";
import log from "./log";
import type { PageModule } from "./page-module";

export interface MarkupScreen extends Pick<PageDocument, "modules" | "data" | "pageInfo" | "sysInfo"> {
  /** Holds the modules' containers, in place of the page's own container. */
  parentEl?: Element;
}

/** For the page's renderer, whose screens do without modules that are missing. Those of others need all their code. */
export interface RendererOptions {
  ifAllFail: IfAllFail;
  /** A first screen without a budget. */
  isWhole?: boolean;
  /** For a first screen that replaces an earlier one: called when that has been removed, right before the drawing. */
  onReplace?(): void;
  /** Called for each module that has been drawn after its screen: its code came late. */
  onLate(): void;
}

export type OnModule = (module: PageModule, moduleInfo: ModuleInfo, pageInfo?: PageInfo) => void;

interface ModuleEntry {
  module: PageModule;
  modData: UnknownRecord;
  modInfo: ModuleInfo;
  /** Whatever the budget says. */
  isWhole?: boolean;
}

const layoutWidth = 375;
const screensInBudget = 1.5;
const defaultBudget = 1080;
const noLimit = -1;

/** Loads and draws markup modules screen by screen. What is beyond the first screen's budget waits to be released. */
export class FirstScreenLoader {
  /** 0 on the first screen; each release and each fellow screen adds one. */
  screenNumber = 0;
  /** In a layout 375 units wide, as the next. */
  screenHeightLimit = defaultBudget;
  fsScreenHeight = 0;
  delayRenderModules: ModuleEntry[] = [];
  delayRenderModuleRows: PageModule[] = [];
  /** What is on the page so far, which a second first screen replaces. */
  private drawnModules: PageModule[] = [];
  /** The places of modules whose code hasn't come. */
  private missing = new Set<Comment>();
  /** While they are replaced: their emptied containers, as far as no new module has taken them over. */
  private usedContainers = new Set<Element>();

  renderFirstScreen(screen: MarkupScreen, done?: () => void, onModule?: OnModule, options?: RendererOptions) {
    const { width, height } = window.screen;
    this.screenNumber = 0;
    const budget = width && height ? ((layoutWidth * height) / width) * screensInBudget : defaultBudget;
    this.screenHeightLimit = options?.isWhole ? Number.POSITIVE_INFINITY : budget;
    this.fsScreenHeight = 0;
    return this.render(screen, done, onModule, options);
  }

  renderSecondScreen(
    screen: MarkupScreen,
    done?: () => void,
    onModule?: OnModule,
    options?: RendererOptions,
  ) {
    this.screenNumber++;
    return this.render(screen, done, onModule, options);
  }

  renderDelayedModules(onModule?: OnModule, pageInfo?: PageInfo) {
    this.screenNumber++;
    for (const module of this.delayRenderModuleRows.splice(0)) this.guard(() => module.renderDelayRows());
    for (const entry of this.delayRenderModules.splice(0)) {
      this.guard(() => this._renderModule(entry, onModule, pageInfo));
    }
  }

  /** Resolves with false, and doesn't call `done`, when the screen is given up. */
  async render(screen: MarkupScreen, done?: () => void, onModule?: OnModule, options?: RendererOptions) {
    window.__$mosaiko = screen.pageInfo;
    const places = this.reservePlaces(screen);
    const exports = await loadScreenModules(this.getModName(screen), {
      ifAllFail: options?.ifAllFail,
      onFailure: (error) =>
        window.batTrack?.("plug.ploader.mod", "mod", { type: "error", msg: { err: String(error) } }),
      onLate: (index, late) => {
        const place = places[index]!;
        if (!this.missing.delete(place)) return;
        const isWhole = this.isAboveDrawn(place);
        keepPlace(() => this.drawModule(screen, index, late, place, onModule, isWhole));
        options?.onLate();
      },
    }).catch(() => undefined);
    if (!exports) return false;

    const startTime = Date.now();
    const draw = () => this.draw(screen, exports, places, onModule);
    // It may belong above what the visitor is looking at: code comes in any order.
    keepPlace(() => {
      if (options?.onReplace && this.drawnModules.length) this.replaceFirstScreen(options.onReplace, draw);
      else draw();
    });

    const durationMs = Date.now() - startTime;
    if (window.__perf) Object.assign(window.__perf, { fsModuleRenderTime: durationMs });
    log.i(`fs module render time:${durationMs}`);
    done?.();
    return true;
  }

  /** A screen's modules have their places from the start: their code may come in any order. */
  private reservePlaces({ modules = [], parentEl }: MarkupScreen) {
    const places = modules.map(() => document.createComment("module"));
    (parentEl ?? pageElement()).append(...places);
    return places;
  }

  private draw(screen: MarkupScreen, exports: Foreign[], places: Comment[], onModule?: OnModule) {
    places.forEach((place, index) => {
      if (exports[index]) this.drawModule(screen, index, exports[index], place, onModule);
      else this.missing.add(place);
    });
  }

  private drawModule(
    { modules = [], data = {}, pageInfo, sysInfo, parentEl }: MarkupScreen,
    index: number,
    exports: Foreign,
    place: Comment,
    onModule?: OnModule,
    isWhole?: boolean,
  ) {
    this.guard(() => {
      const modInfo = modules[index]!;
      const id = String(modInfo.uuid || modInfo.moduleId);
      const known = document.getElementById(`J_${id}`);
      modInfo.parentEl = parentEl;
      const Module: typeof PageModule = exports.default ?? exports;
      const module = new Module(modInfo, sysInfo);
      this.drawnModules.push(module);
      const container = module.box.parentElement;
      // A container that the shell's markup has stays where it is.
      const isOwn = !known || this.usedContainers.delete(known);
      if (container && isOwn) place.before(container);
      place.remove();

      const givenData = data[id];
      module._originData = givenData ? { ...givenData } : null;
      module.theme ??= {};
      module.config ??= {};
      const modData = Object.assign(givenData ?? {}, { $utils: { JSON: { stringify: JSON.stringify } } });
      this._renderModule({ module, modData, modInfo, isWhole }, onModule, pageInfo);
    });
  }

  _renderModule(entry: ModuleEntry, onModule?: OnModule, pageInfo?: PageInfo) {
    const { module, modData, modInfo } = entry;
    const isFirstScreen = this.screenNumber === 0;
    const hasBudget = isFirstScreen && !entry.isWhole;
    if (hasBudget && this.fsScreenHeight >= this.screenHeightLimit) {
      log.i(`${modInfo.fullName} push delayRenderModules`);
      this.delayRenderModules.push(entry);
      return;
    }

    const startTime = Date.now();
    const rows = module.init(
      Object.assign(modData, { screenNumber: this.screenNumber, supportLazyRows: true }),
    );
    const limit = hasBudget ? this.screenHeightLimit - this.fsScreenHeight : noLimit;
    const rowsHeight = rows && module.renderModuleRows(rows, limit);
    if (module.delayRows?.length) {
      log.i(`${modInfo.fullName} push delayRenderModuleRows`);
      this.delayRenderModuleRows.push(module);
    }
    module._mounted();
    onModule?.(module, modInfo, pageInfo);

    const height = rowsHeight || module.box.clientHeight;
    if (isFirstScreen) this.fsScreenHeight += height;
    log.i(`${modInfo.fullName} screen:${this.screenNumber} time:${Date.now() - startTime} height:${height}`);
  }

  getModName({ modules = [] }: MarkupScreen) {
    return this.getModsName(modules);
  }

  getModsName(modules: ModuleInfo[]) {
    const entry = window.__pageSolution === "hippalon" ? "index-bundle" : "index";
    return modules.map(({ fullName }) => `${fullName}/${entry}`);
  }

  isLteIE7() {
    return /MSIE [67]\.0/.test(navigator.userAgent);
  }

  /** Is there something below the place? Then what comes late to it is shown, and not held back. */
  private isAboveDrawn(place: Comment) {
    const held = this.delayRenderModules.map(({ module }) => module);
    return this.drawnModules.some(
      (module) =>
        !held.includes(module) &&
        place.compareDocumentPosition(module.box) & Node.DOCUMENT_POSITION_FOLLOWING,
    );
  }

  /** In one step: visitors see no screen between the two, and stay where they have scrolled to. */
  private replaceFirstScreen(onReplace: () => void, draw: () => void) {
    this.delayRenderModules = [];
    this.delayRenderModuleRows = [];
    this.missing.clear();
    // Late modules of the earlier one have added to it since this one was asked for.
    this.fsScreenHeight = 0;
    const root = document.documentElement;
    // Each module is measured as it is drawn. A page that is too short by then would scroll back.
    root.style.minHeight = `${root.scrollHeight}px`;
    for (const { box } of this.drawnModules.splice(0)) {
      if (box.parentElement) this.usedContainers.add(box.parentElement);
      box.remove();
    }
    onReplace();
    draw();
    for (const container of this.usedContainers) container.remove();
    this.usedContainers.clear();
    root.style.minHeight = "";
  }

  /** A module that throws costs only itself. */
  private guard(draw: () => void) {
    attempt(draw, (error) => {
      console.error(error);
      if (!this.isLteIE7())
        window.batTrack?.("plug.ploader.init", "init", { type: "error", msg: { err: String(error) } });
    });
  }
}

const loader = new FirstScreenLoader();

export const renderFirstScreen = loader.renderFirstScreen.bind(loader);
export const renderSecondScreen = loader.renderSecondScreen.bind(loader);
export const renderDelayedModules = loader.renderDelayedModules.bind(loader);

export default { renderFirstScreen, renderSecondScreen, renderDelayedModules };
