/*
 * Chooses at load between the native link and the web link, and gives the web one its full set of
 * features. Page visibility is watched only for the web link.
 */
import { globalScope, inNativeEngine } from "../../../shared/runtime";
import { rememberClick, watchPageVisibility } from "./click-back";
import { markIfCommercial } from "./commercial-position";
import { decorateUrl } from "./link-url";
import { NativeTrackerLink } from "./native/native-link";
import { type LinkFeatures, type TrackerLinkProps, useTrackerLink } from "./tracker-link";

const features: LinkFeatures = {
  choosesElement: true,
  takesExposureOptions: true,
  knowsPrerendering: true,
  passesClickEvent: true,
  decorateUrl,
  rememberClick,
  markIfCommercial,
};

const WebTrackerLink = (props: TrackerLinkProps) => useTrackerLink(props, features);

/**
 * Server rendering takes the web link even inside the native engine; the `window` check below then
 * keeps the watcher from running without a browser.
 */
const isNative = inNativeEngine && !globalScope.__isSSR;
if (!isNative && typeof window !== "undefined") watchPageVisibility();

/** A link, or without `href` a box, that logs its exposure and its clicks. */
export const TrackerLink = isNative ? NativeTrackerLink : WebTrackerLink;

export type { TrackerLinkProps };
export default TrackerLink;
