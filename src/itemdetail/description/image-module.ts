import { DatalazyPlugin } from "../../render/components/image-fitting";
import { askBridge } from "../../shared/apps/call-bridge";
import { asRecord } from "../../shared/values/objects";
import { findAll, isSet } from "../kit";
import LazyLoader from "../libraries/lazy-loader";

export interface View {
  element: HTMLElement;
  data: unknown;
  config: unknown;
}

const qualities = { weakNetwork: 50, normal: 90 };
/** A slow phone that is still starting the page takes a while. */
const statusTimeoutMs = 3000;

/** The `initView` of a part that is made of images. Each stands in an item that is "unloaded" until it is there. */
export const imageModule =
  (itemClass: string) =>
  (element: HTMLElement, data?: unknown, config?: unknown, onDone?: (view: View) => void) => {
    for (const image of findAll(element, "img:not([data-ks-lazyload])"))
      image.parentElement?.classList.remove("unloaded");
    askBridge("VNDQWeakNetStatus", "getStatus", statusTimeoutMs).then((status) => {
      const isWeak = isSet(asRecord(status).WeakNetStatus);
      loadImages(element, itemClass, isWeak ? qualities.weakNetwork : qualities.normal);
    });
    onDone?.({ element, data, config });
  };

function loadImages(element: HTMLElement, itemClass: string, quality: number) {
  const loader = LazyLoader.instance();
  const fitting = { width: screen.width, quality };
  loader.addStartListener(DatalazyPlugin(element, fitting));
  loader.addStartListener(({ elem: image }, next) => {
    const item = image.parentElement;
    if (item?.classList.contains(itemClass) && element.contains(item)) {
      // Without its placeholder an image has no height, which would throw back whoever reads near the page's end.
      item.style.minHeight = `${item.offsetHeight}px`;
      image.onload = image.onerror = () => {
        item.style.minHeight = "";
        item.classList.remove("unloaded");
        // All below it has moved.
        loader.refresh();
      };
    }
    next();
  });
  loader.addElements(element);
}
