import { getFitUrl } from "../../render/components/image-fitting";
import { actsAsButton, div, element, fill, pageApp } from "../kit";
import Slider from "../libraries/slider";
import type { Product } from "../model/product";
import type PhotoViewer from "../widgets/photo-viewer";

/** The item's images, then those of its variants. It turns to the image of what the buyer chooses. */
export function showGallery(place: Element, product: Product) {
  let urls: string[] = [];
  let chosen: string | undefined;
  let slider: Slider | undefined;

  product.onChange(["item", "selectedSkuPic"], ({ images, title = "" }, { image, skuPics }) => {
    const wanted = Array.from(new Set([...(images ?? []), ...skuPics]));
    const isNew = wanted.join() !== urls.join();
    if (isNew) {
      urls = wanted;
      slider?.destroy();
      slider = draw(place, urls, title);
    }
    if (isNew || image !== chosen) slider?.go(urls.indexOf(image), undefined, 0);
    chosen = image;
  });
}

let viewer: PhotoViewer | undefined;

function draw(place: Element, urls: string[], title: string) {
  // The shell has requested the first one under its plain URL.
  const images = urls.map((url, index) =>
    element("img", { src: !index && url, alt: `${title} 第${index + 1}张` }),
  );
  const counter = div("counter");
  const enlarge = () =>
    pageApp().onImageViewer((Viewer) => {
      viewer ??= new Viewer();
      viewer.open(urls, slider.index);
    });
  const row = div("scroller", ...images.map((image) => div("slide", image)));
  const frame = element(
    "div",
    { class: "frame", "aria-label": "查看大图", ...actsAsButton, onclick: enlarge },
    row,
  );
  fill(place, frame, counter);

  function reach(index: number) {
    counter.textContent = `${index + 1}/${urls.length}`;
    load(index);
    // The neighbours are there before a finger pulls them in, but don't compete with the first screen.
    pageApp().onLoad(() => [index - 1, index + 1].forEach(load));
  }

  function load(index: number) {
    const image = images[index];
    if (image && !image.src) image.src = getFitUrl(urls[index]);
  }

  const slider = new Slider(frame).on("beforechange", ({ index }) => reach(index));
  frame.addEventListener("touchstart", () => load(slider.index + 1), { passive: true });
  reach(0);
  return slider;
}
