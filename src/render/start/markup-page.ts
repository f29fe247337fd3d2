// Starts a page of markup modules. It is the last part of the page's combined script file.
import { showNoticeIfBlank } from "../../shared/error-notice";
import type { PageEventBus } from "../base/event-bus";
import type TrackProcessor from "../base/track/processor";
import type WebPageRenderer from "../markup-page/renderer";
import { checkPageId } from "./page-id-check";

/**
 * While `__supportsES6` is false or unset this is "index-bundle", the build that the document's
 * opening list for markup pages requests ahead of time.
 */
const rendererId = `@orvq/pmod-core-render/${window.__supportsES6 ? "index-es6" : "index-bundle"}`;

window.require?.([rendererId, "@orvq/pmod-base/pevent", "@orvq/pmod-base/track/processor"], {
  success(
    renderer: typeof WebPageRenderer & { default?: typeof WebPageRenderer },
    bus: PageEventBus,
    { default: Processor }: { default: typeof TrackProcessor },
  ) {
    window.__$PEvent = bus;
    // The bus is global and the processor attached to it before the renderer starts, so events
    // sent during the start find both in place.
    new Processor(window.__pageExpTrackType).on(bus);
    // The module may be the class itself or an object that has it as `default`.
    const Renderer = renderer.default ?? renderer;
    new Renderer().start();
  },
  error: showNoticeIfBlank,
  retry: "until there",
});
checkPageId();
