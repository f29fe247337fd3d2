import { attempt, throwLater } from "../../../shared/guarded";
import type { ElementReference } from "../find-element";
import { contains, get } from "./element-helpers";
import { getFitUrl } from "./fit-url";
import type { FitOptions } from "./options";

/** What the lazy-load library is about to load. */
export interface LazyItem {
  elem?: ElementReference;
  /** "img" or "bgimg"; others are left alone. */
  type?: string;
  src?: string;
  bgimgSrc?: string;
}

/** A start listener for the lazy-load library: it fits the images of one element, and those inside it. */
export function DatalazyPlugin(context?: ElementReference, options?: FitOptions) {
  return (item: LazyItem, next?: () => void) => {
    attempt(() => fitItem(item, get(context), options), throwLater);
    next?.();
  };
}

function fitItem(item: LazyItem, imgContext: Element | undefined, pluginOptions?: FitOptions) {
  const element = get(item.elem);
  if (!(element instanceof HTMLElement) || element.hasAttribute("crossimage-ignore")) return;
  if (element !== imgContext && !contains(imgContext, element)) return;
  const isImage = item.type === "img" && !!item.src;
  const isForce = isImage && element.hasAttribute("crossimage-force");
  const options = { openSetDisplay: true, ...window.crossimageConfig, ...pluginOptions, isForce, imgContext };

  if (isImage) {
    // Until it has loaded, an inline image with text is laid out as that text, whatever its width and height.
    if (options.openSetDisplay && (element.getAttribute("alt") || element.title)) {
      element.style.display = "inline-block";
    }
    const { width, height } = shownSize(element);
    item.src = getFitUrl(item.src, width, height, options);
  } else if (item.type === "bgimg" && item.bgimgSrc) {
    item.bgimgSrc = getFitUrl(item.bgimgSrc, element.offsetWidth, element.offsetHeight, options);
  }
}

/** A placeholder's size says nothing about the image that follows it. */
function shownSize(element: HTMLElement) {
  const hasSize =
    element instanceof HTMLImageElement && !(element.naturalWidth === 1 && element.naturalHeight === 1);
  return hasSize ? element : { width: 0, height: 0 };
}
