/*
 * Puts the paragraphs and image boxes into a single part of the card. The boxes have the class
 * that `custom-images` expects, so its `initView` can load them.
 */
import { div, element, lazyImage } from "../kit";
import { initView } from "./custom-images";
import { loadDescription, type RendererOptions } from "./load-description";

export interface PlainDescription {
  texts?: string[];
  images?: string[];
}

/** The description of any other seller: some paragraphs, then images. */
export default class PlainRenderer {
  constructor(options: RendererOptions) {
    loadDescription<PlainDescription>(options, (card, description) => {
      const { texts = [], images = [] } = description;
      const imageBoxes = images.map((url) => div("mui-custommodule-item unloaded", lazyImage(url)));
      const part = div("desc-part", ...texts.map((text) => element("p", {}, text)), ...imageBoxes);
      // `appendChild` returns the part, so it is already in the card when its images are set up.
      initView(card.appendChild(part), description);
    });
  }
}
