import { setStyleConverter } from "../../platform/components";
import { inNativeEngine, onServer } from "../../shared/runtime";
import { nativeDriver } from "./native-driver";
import { toNormalisedCss, webDriver } from "./web-driver";

// Styles are converted when an element is created, which is before any `render` could name a driver. The server's
// markup has to look the same.
if (!inNativeEngine) setStyleConverter(toNormalisedCss);

/** What channel pages put between their components and the document; servers have none. */
export const driver = inNativeEngine ? nativeDriver : onServer ? undefined : webDriver;

export default driver;
