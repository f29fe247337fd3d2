import type { ModuleId, ModuleInfo, SysInfo } from "../../pagedata/api";
import type { GatewayClient } from "../../platform/contracts/gateway";
import { requireModule } from "../../platform/require-modules";
import { asRecord, isObject, type UnknownRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { DatalazyPlugin, getFitUrl } from "../components/image-fitting";
import { Lazyload, type LazyloadOptions } from "../components/lazy-images";
import type { TrackingParams } from "../components/tracker-link/tracking-params";
import type { TrackEvent } from "./event-bus";
import { type Attributes, findOrCreate, pageElement } from "./find-or-create";
import { checkModuleDowngrade, escapeHtml, isString, pageLoadRunner } from "./utils";

export { escapeHtml, Lazyload };
export const Crossimage = { DatalazyPlugin, getFitUrl };

export interface MarkupRow {
  /** Markup, or whatever the module's own `_renderRows` takes. */
  row: unknown;
  /** In a layout 375 units wide, once divided by `base`. */
  height: number;
  base?: number;
}

const noLimit = -1;
const designWidth = 750;

/** The base of modules that draw themselves as markup. Implement `init`, returning rows, or else `render`. */
export class PageModule<Data = UnknownRecord> {
  /** The `src` of an image whose URL waits in `data-src`. */
  static imgPlaceHolder = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";
  static onload = pageLoadRunner;

  /** Design units in pixels. */
  static $calc(designUnits: number) {
    return (designUnits * document.documentElement.clientWidth) / designWidth;
  }

  static lazyload(container: Element, options: LazyloadOptions = { rootMarginY: 1 }) {
    return new Lazyload(container, {
      ...options,
      processor: (url, image) => getFitUrl(url, image.width, image.height),
    });
  }

  static onFirstScreenReady(callback: () => void) {
    window.addEventListener("onFirstScreenReady", callback);
  }

  name?: string;
  version?: string;
  moduleId?: ModuleId;
  theme: unknown;
  config: unknown;
  dataConfig: unknown;
  sysInfo?: SysInfo;
  /** What the module draws into. Its parent is the module's container. */
  box: HTMLElement;
  /** Rows that were beyond the first screen. */
  delayRows?: MarkupRow[];
  /** The module's data as the page data had it; null when it had none. */
  _originData?: UnknownRecord | null;

  constructor(moduleInfo: ModuleInfo, sysInfo?: SysInfo) {
    const { name, version, parentEl } = moduleInfo;
    const id = moduleInfo.uuid || moduleInfo.moduleId;
    this.name = name;
    this.version = version;
    this.moduleId = id;
    this.theme = moduleInfo.meta;
    this.config = moduleInfo.config ?? {};
    this.dataConfig = moduleInfo.dataConfig;
    this.sysInfo = sysInfo;
    // Older services spell it so.
    if (sysInfo && !sysInfo.serverTime) Object.assign(sysInfo, { serverTime: sysInfo.severTime });

    const page = parentEl instanceof Element ? parentEl : pageElement(this._doc());
    const containerAttributes = {
      id: `J_${id}`,
      class: "mui-mosaiko-module",
      "data-module-id": id,
      "data-rmc-id": moduleInfo.dataId || id,
      "data-id": id,
      "data-name": name,
      "data-version": version,
      "data-cfg-id": moduleInfo.cfgId,
      "data-spm": id,
    };
    const container = this._queryOrCreate(`#${CSS.escape(`J_${id}`)}`, containerAttributes, page);
    this.box = this._create({ class: name }, container, name && `.${CSS.escape(name)}`);
  }

  init(data: Data): MarkupRow[] | undefined {
    this.render(data);
    return undefined;
  }

  /** Draws rows up to the one that crosses the limit, holds the others back, and returns the height drawn. */
  renderModuleRows(rows: MarkupRow[], limit = noLimit) {
    let drawnHeight = 0;
    const due: MarkupRow[] = [];
    for (const row of rows) {
      if (limit === noLimit || drawnHeight <= limit) {
        due.push(row);
        drawnHeight += (Number(row.height) || 0) / (row.base && row.base > 0 ? row.base : 1);
      } else {
        this.delayRows ??= [];
        this.delayRows.push(row);
      }
    }
    const componentRows = due.filter(({ row }) => !isString(row));
    if (!this.appendMarkup(due) && componentRows.length) this._renderRows(componentRows);
    return drawnHeight;
  }

  renderDelayRows() {
    const rows = this.delayRows?.splice(0);
    if (!rows?.length) return;
    if (this.appendMarkup(rows)) this.$triggerTrack();
    else this._renderRows(rows, true);
  }

  render(_data: Data) {}

  /** Reports the box's elements that have `data-track-params`. Call it again after adding some. */
  $triggerTrack() {
    for (const target of this.box.querySelectorAll<TrackedElement>("[data-track-params]")) {
      const trackParams = readTrackParams(target);
      if (!trackParams) continue;
      const type = target.getAttribute("data-track-type") || target.getAttribute("track-type") || "ALL";
      const tracksClicks = type === "CLK" || type === "ALL";
      if (tracksClicks) trackParams.clickTrackInfo ||= trackParams.trackInfo;
      if (type === "EXP" || type === "ALL") this.$track("EXP", { target, trackParams });
      if (tracksClicks && !target.__clkListened) {
        target.__clkListened = true;
        target.addEventListener("click", () => this.$trackClickListener(trackParams));
      }
    }
  }

  $trackClickListener(trackParams: TrackingParams) {
    this.$track("CLK", { trackParams });
  }

  $getTimeWithFetch() {
    return this.$getTimeWithGatx();
  }

  /** The gateway's response with the server's time. */
  async $getTimeWithGatx() {
    const gateway = await requireModule<GatewayClient>("@orvq/mui-gatx/index");
    return gateway.request({ api: "gatx.common.getTimestamp", v: "1.0" });
  }

  $track(type: string, extra?: Partial<TrackEvent>) {
    const { box, name, moduleId } = this;
    const event: TrackEvent = {
      target: box,
      module: name,
      moduleId,
      spmc: moduleId,
      terminal: "h5",
      type,
      ...extra,
    };
    event.isModuleRoot = event.target === box.parentNode;
    window.__$PEvent?.trigger?.("lmr_track_event", event);
  }

  /** For a module that has nothing to show; its floor title goes too. */
  $hide(errMsg?: string) {
    this.box.style.display = "none";
    window.__$PEvent?.trigger?.("lmr_hide_mod", { moduleId: this.moduleId, errMsg, ctx: this });
  }

  checkModuleDowngrade(...args: Parameters<typeof checkModuleDowngrade>) {
    checkModuleDowngrade(...args);
  }

  $calc(designUnits: number) {
    return PageModule.$calc(designUnits);
  }

  _mounted() {
    const target = this.box.parentElement ?? undefined;
    this.$track("EXP", { target, trackParams: { trackInfo: this._getModuleTrackInfo() } });
    this.$triggerTrack();
  }

  _doc() {
    return document;
  }

  _queryOrCreate(selector: string, attributes: Attributes, parent: ParentNode = document) {
    return this._create(attributes, parent, selector);
  }

  _create(attributes: Attributes, parent: ParentNode, selector?: string) {
    return findOrCreate(parent, selector, attributes);
  }

  _getModuleTrackInfo() {
    const { spma, spmb } = asRecord(window.$mosaiko);
    return `/hippalon.module.exp-----spm=${spma}.${spmb}.${this.moduleId}.0-----POST`;
  }

  /** For modules whose rows are no markup. */
  _renderRows(_rows: MarkupRow[], _isDelay?: boolean) {}

  /** False when the rows hold no markup. */
  private appendMarkup(rows: MarkupRow[]) {
    const markup = rows.map(({ row }) => (isString(row) ? row : "")).join("");
    if (!markup) return false;
    this.box.insertAdjacentHTML("beforeend", markup);
    PageModule.lazyload(this.box);
    return true;
  }
}

type TrackedElement = HTMLElement & { __clkListened?: boolean };

function readTrackParams(target: Element): TrackingParams | undefined {
  const json = target.getAttribute("data-track-params");
  // What a template writes for a missing value.
  if (!json || json === "undefined") return undefined;
  const params = parseJson(json);
  if (isObject(params)) return { ...params, tagName: target.tagName };
  console.error("track params process error", json);
  return undefined;
}

export default PageModule;
