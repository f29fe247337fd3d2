import { element } from "../../../shared/markup";
import { mediaUrl } from "../../common/media-url";
import { recordOffer } from "../tracker";
import type { Gourd, WidgetConfig } from "../types";

/** The sizes that the image network keeps ready. */
const imageSizes = [50, 80, 100, 120, 140, 200, 220, 250, 300, 350, 480, 640, 720, 960];

/** The URL of an image that is sharp at `size` CSS pixels on a screen of double density. */
export function fitImage(url: string, size: number) {
  const fitted = size ? imageSizes.find((candidate) => candidate >= 2 * size) : undefined;
  return mediaUrl.optimizeImage(url, { fileSize: fitted, tpsSize: fitted, xz: false, quality: 80 });
}

export const image = (url: string, size: number) => element("img", { src: fitImage(url, size), alt: "" });

/** A button whose taps the rest of the page doesn't see. */
export function control(
  attributes: Record<string, unknown>,
  onTap: () => void,
  ...content: (Node | string)[]
) {
  const onclick = (event: Event) => {
    event.stopPropagation();
    onTap();
  };
  return element("button", { type: "button", dir: "auto", ...attributes, onclick }, ...content);
}

export function openApp(gourd: Gourd, ck: string, { targetUrl, hasInstall = true }: WidgetConfig) {
  recordOffer(gourd, "download", ck, targetUrl);
  gourd.callApp({ method: "locationHref", targetUrl, ck, hasInstall });
}
