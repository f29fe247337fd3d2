/*
 * Draws markup pages by handing their modules to the shared loader, in a first screen, a second
 * one and the held modules. Each route passes the same `addTitle` callback, so that headings are
 * made as modules are drawn, and has the floor navigation look again afterwards or when modules
 * come late. Before the first screen is drawn, the elevator list is put into the navigation
 * module's data.
 */
import type { PageDocument, PageInfo } from "../../pagedata/api";
import {
  type OnModule,
  renderDelayedModules,
  renderFirstScreen,
  renderSecondScreen,
} from "../base/first-screen-loader";
import { getFitUrl } from "../components/image-fitting";
import { PageShell } from "../core/page-shell";
import { markupBuild } from "./build";
import { refreshFloorNavigation, WebFloorTitles } from "./floor-titles";

const navigationRefreshDelayMs = 300;

/** The page program of pages whose modules draw markup. */
export default class WebPageRenderer extends PageShell {
  /**
   * Field initializers run once `super()` has returned, so the parent constructor must have set
   * `fedata` by then.
   */
  floorTitle = new WebFloorTitles(this.fedata.pageCtx.bat);
  private addTitle: OnModule = (...args) => this.floorTitle.render(...args);

  constructor() {
    super(markupBuild);
  }

  async renderFirstScreen(screen: PageDocument, done: () => void) {
    // Without this default, a screen that has no data would lose its elevator list, because
    // `_setElevatorTitleData` writes only into an existing object.
    screen.data ??= {};
    this._setElevatorTitleData(screen);
    const { modules, data, pageInfo, sysInfo } = screen;
    const onDrawn = () => {
      this.logFirstScreenDrawn();
      done();
    };
    const isDrawn = await renderFirstScreen({ modules, data, pageInfo, sysInfo }, onDrawn, this.addTitle, {
      ifAllFail: this.isDrawingCopy ? "give up" : "wait",
      isWhole: this.wantsWholeScreen(),
      // Titles stand outside the module boxes, so those of the replaced screen have to be removed
      // separately.
      onReplace: () => this.floorTitle.clear(),
      onLate: () => this._refreshNav(),
    });
    // Turns a false result into a rejection, which the caller can tell from a drawn screen.
    if (!isDrawn) throw new Error("the first screen's modules could not be loaded");
  }

  override onFellowScreenReady() {
    super.onFellowScreenReady();
    this.releaseHeld();
  }

  releaseHeld() {
    renderDelayedModules(this.addTitle, window.$mosaiko);
    this._refreshNav();
  }

  async renderFellowScreen({ modules, data, pageInfo, sysInfo }: PageDocument) {
    const onLate = () => this._refreshNav();
    const options = { ifAllFail: "go on", onLate } as const;
    await renderSecondScreen({ modules, data, pageInfo, sysInfo }, onLate, this.addTitle, options);
  }

  _refreshNav() {
    setTimeout(refreshFloorNavigation, navigationRefreshDelayMs);
  }

  _setElevatorTitleData({ allUI, modules, data }: PageDocument) {
    const navigation = modules?.find(({ name }) => name === "pmod-mosaiko-rightnav");
    const id = navigation?.uuid || navigation?.moduleId;
    // The module's other data is kept, and an `allUI` already in it is overwritten.
    if (allUI && id && data) data[id] = { ...data[id], allUI };
  }

  override _setPageBg(pageInfo?: PageInfo) {
    const sheet = document.querySelector("section .mui-mosaiko-page style");
    const color = this._getPageBgColor(pageInfo);
    const image = this._getPageBgImage(pageInfo);
    // Without a colour or an image the sheet keeps the text it has.
    if (!sheet || !(color || image)) return;
    // Through an element's style, so that a value can't end the rule.
    const { style } = document.createElement("div");
    style.backgroundColor = color;
    if (image) {
      style.backgroundImage = `url(${JSON.stringify(getFitUrl(image))})`;
      style.backgroundAttachment = "fixed";
      style.backgroundSize = "100% auto";
    }
    // Replaces the whole sheet; the colour "red" alone gives `#content{background-color: red;}`.
    sheet.textContent = `#content{${style.cssText}}`;
  }
}
