import { type Content, userAgentHas } from "../kit";
import Cover from "./cover";

interface SlidingCoverOptions {
  headerContent?: string;
  bodyContent?: Content;
  /** Apps have a title bar of their own. */
  hideHeaderInApp?: boolean;
  /** By default the cover is an entry of the history, and the back button closes it. */
  disableRoute?: boolean;
  /** Whether its body scrolls. */
  useScrollView?: boolean;
}

/** A cover that fills the screen like a page of its own. */
export default class SlidingCover extends Cover<{ hide: [] }> {
  private isRouted: boolean;

  constructor({
    headerContent,
    bodyContent,
    hideHeaderInApp,
    disableRoute,
    useScrollView,
  }: SlidingCoverOptions) {
    super({ title: headerContent, contentBody: bodyContent, className: "sliding" });
    this.$el.classList.toggle("untitled", !!hideHeaderInApp && userAgentHas("OrvqApp("));
    if (!useScrollView) this.body.style.overflow = "hidden";
    this.isRouted = !disableRoute;
    if (this.isRouted) window.addEventListener("popstate", () => this.close());
  }

  override show() {
    if (this.isRouted && !this.isShown) history.pushState(history.state, "");
    super.show();
  }

  override hide() {
    if (this.isRouted && this.isShown) history.back();
    this.close();
  }

  private close() {
    if (!this.isShown) return;
    super.hide();
    this.trigger("hide");
  }
}
