import type { ModuleId, ModuleInfo, PageInfo } from "../../pagedata/api";
import type { CodeTracker } from "../../platform/contracts/code-tracker";
import { element } from "../../shared/markup";
import { isTrue } from "../../shared/values/flags";
import { asString, type UnknownRecord } from "../../shared/values/objects";
import bus, { type HideEvent } from "../base/event-bus";
import { PageModule } from "../base/page-module";

/** Has the floor navigation look for floors again. */
export const refreshFloorNavigation = () => document.body.dispatchEvent(new Event("refreshRightNav"));

/** The headings above markup modules. The floor navigation finds them by `J_act_floor` and `data-title`. */
export class WebFloorTitles {
  /** A string in place of the settings is both the title and its name in the navigation. */
  static getFloorTitleHtml(
    moduleId: ModuleId | undefined,
    settings: UnknownRecord | string,
    pageInfo?: PageInfo,
  ) {
    const texts: UnknownRecord = typeof settings === "string" ? { floorTitle: settings } : settings;
    const title = asString(texts.floorTitle);
    const subtitle = asString(texts.floorSubTitle);
    const iconUrl = pageInfo?.theme?.floorTitleIcon || window.$mosaiko?.theme?.floorTitleIcon;
    const icon = (className: string) =>
      element("img", { class: className, src: PageModule.imgPlaceHolder, "data-src": iconUrl, alt: "" });
    return element(
      "div",
      {
        class: `J_act_floor p-floor-title F_${moduleId}${subtitle && " with-subtitle"}`,
        "data-title": texts.elevatorTitle || title,
      },
      icon("title-img h2-lazyload"),
      element(
        "div",
        { class: "title-text-ctn" },
        element("span", { class: "title-text", role: "heading", "aria-level": 2 }, title),
        !!subtitle && element("span", { class: "sub-title-text" }, subtitle),
      ),
      icon("title-img img-right h2-lazyload"),
    );
  }

  /** A module may hide itself while it draws, which is before it gets its title. */
  currentHiddenModuleId?: ModuleId;
  private titles: Element[] = [];

  constructor(public bat?: Pick<CodeTracker, "tesTrack">) {
    bus.on("lmr_hide_mod", (event) => this.hide(event));
  }

  render({ box, moduleId }: PageModule, { settings }: ModuleInfo, pageInfo?: PageInfo) {
    if (!isTrue(settings?.floorTitleEnable) || !settings?.floorTitle) return;
    if (moduleId === this.currentHiddenModuleId || !box.parentElement) return;
    const title = WebFloorTitles.getFloorTitleHtml(moduleId, settings, pageInfo);
    box.parentElement.before(title);
    this.titles.push(title);
    PageModule.lazyload(title);
  }

  /** Before a first screen that replaces another. */
  clear() {
    this.currentHiddenModuleId = undefined;
    for (const title of this.titles.splice(0)) title.remove();
  }

  private hide({ moduleId, errMsg, ctx }: HideEvent = {}) {
    if (!moduleId) return;
    this.currentHiddenModuleId = moduleId;
    // "date" is how the reports have always spelt it.
    const message = errMsg || (ctx?._originData?.fedata ? "date request fail" : "");
    if (message) this.bat?.tesTrack("data-service-page", ["empty-floor", "error", moduleId, message], true);

    const selector = `div.J_act_floor.p-floor-title.${CSS.escape(`F_${moduleId}`)}`;
    const title = document.querySelector<HTMLElement>(selector);
    if (!title) return;
    title.style.display = "none";
    title.classList.remove("J_act_floor");
    refreshFloorNavigation();
  }
}
