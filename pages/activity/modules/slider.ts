import { escapeHtml, PageModule } from "../../../src/render/base/page-module";
import { SwiperEngine } from "../../../src/render/components/swiper/engine";
import type { Slide } from "../../import-channel/banner";
import { trackedLink } from "./tracked-link";

export default class Slider extends PageModule<{ slides?: Slide[] }> {
  override render({ slides = [] }: { slides?: Slide[] }) {
    if (!slides.length) return this.$hide("no slides");
    const pages = slides.map(
      ({ image, title, link }, index) =>
        `<a ${trackedLink("slider", link, title, index + 1)}><img src="${escapeHtml(image)}" alt="${escapeHtml(title)}"></a>`,
    );
    this.box.innerHTML = `<div class="scroller">${pages.join("")}</div><div class="dots">${"<i></i>".repeat(slides.length)}</div>`;
    this.markDot(0);
  }

  /** The swiper starts after the links have been reported, so that its copies of the first and last are not. */
  override _mounted() {
    super._mounted();
    const swiper = new SwiperEngine(this.box, {
      loop: true,
      autoPlay: true,
      autoPlayInterval: 4000,
      threshold: 30,
    });
    swiper.on("movestart", ({ currentIndex }) => {
      // A fresh first screen has taken the place of this one.
      if (!this.box.isConnected) swiper.destroy();
      else this.markDot(currentIndex);
    });
  }

  private markDot(current: number) {
    this.box.querySelectorAll(".dots i").forEach((dot, index) => {
      dot.classList.toggle("current", index === current);
    });
  }
}
