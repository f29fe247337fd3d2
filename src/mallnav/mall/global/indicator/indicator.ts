import type { Target } from "../../../../platform/tessel/dom";
import DOM from "../../../../platform/tessel/entries/dom";
import { element } from "../../../../shared/markup";
import "./loading.css";
import "./indicator.css";

interface IndicatorConfig {
  /** The container when `show` names none. Without either, the indicator covers the page. */
  target?: Target;
}

let shared: Indicator | undefined;

export default class Indicator {
  /** The page's one indicator; only the first call's configuration counts. */
  static getInstance(config?: IndicatorConfig) {
    return (shared ||= new Indicator(config));
  }

  /** It covers the page. */
  fixed = false;
  private element?: HTMLElement;

  constructor(public config: IndicatorConfig = {}) {}

  show(target = this.config.target) {
    this.fixed = !target;
    this.element ||= element(
      "div",
      { class: "mui-indicator", role: "status", "aria-label": "加载中" },
      element(
        "div",
        { class: "mui-prompt-loading" },
        element("div", { class: "mui-loading-img mui-loading-play" }),
      ),
    );
    this.element.classList.toggle("mui-indicator-fixed", this.fixed);
    DOM.append(this.element, target || document.documentElement);
    DOM.show(this.element);
    return this;
  }

  hide() {
    DOM.hide(this.element);
    return this;
  }

  destroy() {
    DOM.remove(this.element);
  }
}
