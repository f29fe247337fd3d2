// What the content modules have in common.
import { DatalazyPlugin, type FitOptions } from "../../render/components/image-fitting";
import type { App } from "../app/app";
import { actsAsButton, type Content, chevron, div, element, span, waitForModule } from "../kit";
import LazyLoader from "../libraries/lazy-loader";

export type ContentModule = (element: HTMLElement, config: object, app: App) => void;

/** A label, a line of content and a chevron; a tap on it opens more. */
export const summaryRow = (className: string, label: string, ...content: Content[]) =>
  element(
    "div",
    { class: `row ${className}`, ...actsAsButton },
    span("l", label),
    div("value", ...content),
    chevron(),
  );

/** Starts once: when the page is ready, or earlier when the element comes into view. */
export function startDeferred(target: Element, app: App, start: (isInView: boolean) => void) {
  let isStarted = false;
  const startOnce = (isInView: boolean) => {
    if (isStarted) return;
    isStarted = true;
    start(isInView);
  };
  app.onLoad(() => startOnce(false));
  setTimeout(() => isStarted || LazyLoader.instance().addCallback(target, () => startOnce(true)));
}

/** Hands an element's lazy images to the page's loader, fitted as the options say. */
export function loadImagesLazily(target: Element, options: FitOptions) {
  const loader = LazyLoader.instance();
  loader.addStartListener(DatalazyPlugin(target, options));
  loader.addElements(target);
}

/** Returns the function that shows a cover; its module is fetched the first time. */
export function coverOpener(id: `detail-m/mods/module-${"prom" | "props" | "shop"}/cover`) {
  let cover: { show(isAnimated: boolean): void } | undefined;
  return () => {
    if (cover) return cover.show(true);
    waitForModule(id, (Cover) => {
      cover ??= new Cover();
      cover.show(true);
    });
  };
}
