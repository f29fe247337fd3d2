// Inline scripts for the shells of pages that assemble themselves. They need nothing from the CDN, since they
// are what the visitor has when it fails.
import { englishErrorNotice, errorNotice, startFailedEvent } from "../shared/error-notice.ts";
import type watchForBlank from "./bootstrap/blank-page.ts";
import blankPageScript from "./bootstrap/blank-page.ts?inline";
import type loadLoaderAgain from "./bootstrap/lost-loader.ts";
import lostLoaderScript from "./bootstrap/lost-loader.ts?inline";

/**
 * For a page that begins with few words. While scripts are on their way, WebKit first paints in a layout that finds more
 * than 32 x 32 pixels of images, and those that have their room before they arrive cause none. This one is there at
 * once, and can't be seen: LocalFrameView::checkAndDispatchDidReachVisuallyNonEmptyState.
 */
export const earlyPaint = '<svg width="33" height="33" style="position:absolute;visibility:hidden"></svg>';

/** An empty page may be as high as the screen, and would stand below the notice. */
const collapsePage =
  "<style>#root>*+*{height:0!important;min-height:0!important;overflow:hidden!important}</style>";

/** A statement that brings the error notice at once, on a page that has `watchForBlankPage`. */
export const reportStartFailure = `window.dispatchEvent(new Event("${startFailedEvent}"));`;

/** Stands right behind `#root`, before any script that could hold up the parser. */
export const watchForBlankPage = (contentSelector = "", lang?: string) =>
  blankPageScript<typeof watchForBlank>(
    earlyPaint + collapsePage + (lang === "en" ? englishErrorNotice : errorNotice),
    contentSelector,
  );

/** The markup for the combined file that carries the loader, with one retry. */
export const loaderScript = (url: string) =>
  `<script src="${url}" crossorigin></script>\n<script>${lostLoaderScript<typeof loadLoaderAgain>(url)}</script>`;

export { default as startMallSolution } from "./bootstrap/start-mall-solution.ts?inline";
export { default as startMarketplaceSolution } from "./bootstrap/start-marketplace-solution.ts?inline";
