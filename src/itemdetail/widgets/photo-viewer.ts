/*
 * Shows a list of images on a cover, with a slider to move between them and a counter. Each `open`
 * destroys the last slider and fills the same body anew, so one viewer can serve many lists.
 */
import { getFitUrl } from "../../render/components/image-fitting";
import { div, element, fill } from "../kit";
import Slider from "../libraries/slider";
import Cover from "./cover";

/** Images at the size of the screen, one at a time. */
export default class PhotoViewer extends Cover {
  private slider?: Slider;

  constructor() {
    super({ title: "查看大图", className: "photo-viewer" });
    this.body.addEventListener("click", () => this.hide());
    this.$el.addEventListener("keydown", ({ key }) => {
      if (key === "ArrowRight") this.slider?.next();
      if (key === "ArrowLeft") this.slider?.previous();
    });
  }

  open(urls: string[], index = 0) {
    const photos = urls.map((url, at) =>
      div("photo", element("img", { src: getFitUrl(url), alt: `第${at + 1}张` })),
    );
    const counter = div("counter");
    const count = (at: number) => {
      counter.textContent = `${at + 1}/${urls.length}`;
    };
    this.slider?.destroy();
    fill(this.body, div("scroller", ...photos), counter);
    this.show();
    this.slider = new Slider(this.body).on("beforechange", (change) => count(change.index));
    // Otherwise only "beforechange" writes the counter, so it gets its first text here: "1/5" for
    // five photos.
    count(0);
    this.slider.go(index, undefined, 0);
  }
}
