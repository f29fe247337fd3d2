import { setStyleConverter } from "../../platform/components";
import { inNativeEngine } from "../../shared/runtime";
import { nativeDriver } from "./native-driver";
import { toNormalisedCss, webDriver } from "./web-driver";

const inBrowser = !inNativeEngine && typeof document !== "undefined";

// Styles are converted when an element is created, which is before any `render` could name a driver.
if (inBrowser) setStyleConverter(toNormalisedCss);

/** What channel pages put between their components and the document; servers have none. */
export const driver = inNativeEngine ? nativeDriver : inBrowser ? webDriver : undefined;

export default driver;
