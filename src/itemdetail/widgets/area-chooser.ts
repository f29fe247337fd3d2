/*
 * Lets the buyer walk down a tree of areas, with path holding the ids chosen so far and areas
 * caching what has been loaded. Each step goes through goTo, which finishes, draws the children or
 * requests them and then calls itself again. The end of the walk triggers areaChange with the last
 * id and the names along the path.
 */
import { button, chevron, div, element, fill, holdSecondTap, retryNotice, span } from "../kit";
import type { Id } from "../model/sku-types";
import { type Areas, getAreaInfo } from "./area-service";
import Cover from "./cover";

interface AreaChooserOptions {
  title: string;
  /** The level of the area that ends the choice. */
  level: number;
  /** Whether disabled areas can be chosen all the same. */
  disableCanClick?: boolean;
  getAreaStatus?(id: Id, callback: (status: { disabled: boolean }) => void): void;
}

/**
 * Stands in for the last chosen id while the path is empty, so its children form the first list.
 */
const rootId = 1;

/** Province, city and so on, one list after the other. */
export default class AreaChooser extends Cover<{ areaChange: [{ code: Id; areaNames: string[] }] }> {
  private areas: Areas = {};
  /** What has been chosen so far. */
  private path: Id[] = [];

  constructor(private options: AreaChooserOptions) {
    super({ title: options.title, className: "tall chooser" });
  }

  open() {
    this.show();
    this.goTo(this.path);
  }

  reset() {
    this.path = [];
    if (this.isShown) this.goTo([]);
  }

  private goTo(path: Id[]) {
    this.path = path;
    const id = path[path.length - 1] ?? rootId;
    const children = this.areas[id]?.children;
    // An empty children list ends the choice early: with level 3, a path of two ids finishes if
    // the second area has no children. Undefined children mean not loaded yet.
    if (path.length >= this.options.level || children?.length === 0) return this.finish(id);
    if (children) return this.draw(element("ul", {}, ...children.map((child) => this.entry(child))));

    this.draw(div("notice", "加载中…"));
    // The buyer may have gone elsewhere by the time that the service responds.
    const isCurrent = () => this.path === path && this.isShown;
    const error = () => isCurrent() && this.draw(retryNotice("地区加载失败", () => this.goTo(path)));
    const success = ({ list }: { list: Areas }) => {
      // Entries that already have children are kept, so a later response that names an area
      // without them cannot erase a loaded list.
      for (const [key, area] of Object.entries(list)) if (!this.areas[key]?.children) this.areas[key] = area;
      // Without this check, a response lacking the children would make goTo request them again
      // endlessly.
      if (!this.areas[id]?.children) error();
      else if (isCurrent()) this.goTo(path);
    };
    getAreaInfo({ id, addProvs: id === rootId, success, error });
  }

  private finish(code: Id) {
    const areaNames = this.path.map((id) => this.areas[id]?.name ?? "");
    // Cleared after the names are read and before the event, so the next open starts at the root.
    this.path = [];
    this.hide();
    this.trigger("areaChange", { code, areaNames });
  }

  private draw(content: Element) {
    // A step button drops its own area and all after it: in a path of two, the second button
    // leaves one id and lists that area's children again.
    const steps = this.path.map((id, depth) =>
      button({ onclick: () => this.goTo(this.path.slice(0, depth)) }, this.areas[id]?.name),
    );
    fill(this.body, div("steps", ...steps, span("current", "请选择")), content);
    holdSecondTap();
    this.body.scrollTop = 0;
    this.body.focus({ preventScroll: true });
  }

  private entry(id: Id) {
    const choice = button({ onclick: () => this.goTo([...this.path, id]) }, this.areas[id]?.name, chevron());
    // The answer may come after the list is drawn, so the existing button is changed in place.
    this.options.getAreaStatus?.(id, ({ disabled }) => {
      if (!disabled) return;
      choice.disabled = !this.options.disableCanClick;
      fill(choice, this.areas[id]?.name, element("small", {}, "暂不配送"));
    });
    return element("li", {}, choice);
  }
}
