import { whenBack } from "../../shared/departure";
import { element } from "../kit";

let instance: Loading | undefined;

/** The busy indicator. Without a container it covers the page, and takes its taps. */
export default class Loading {
  static getInstance() {
    instance ??= new Loading();
    return instance;
  }

  private indicator = element(
    "div",
    { class: "mui-loading", role: "status", "aria-label": "加载中" },
    element("i"),
  );

  private constructor() {
    // It stays up while the page leaves for the sign-in, and the buyer may come straight back.
    whenBack(() => this.hide());
  }

  show(container?: Element) {
    this.indicator.classList.toggle("mui-loading-fixed", !container);
    this.indicator.hidden = false;
    (container ?? document.body).append(this.indicator);
    return this;
  }

  hide() {
    this.indicator.hidden = true;
    return this;
  }
}
