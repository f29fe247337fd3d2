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
  constructor({
    headerContent,
    bodyContent,
    hideHeaderInApp,
    disableRoute,
    useScrollView,
  }: SlidingCoverOptions) {
    super({ title: headerContent, contentBody: bodyContent, className: "sliding", disableRoute });
    this.$el.classList.toggle("untitled", !!hideHeaderInApp && userAgentHas("OrvqApp("));
    if (!useScrollView) this.body.style.overflow = "hidden";
  }

  override hide() {
    if (!this.isShown) return;
    super.hide();
    this.trigger("hide");
  }
}
