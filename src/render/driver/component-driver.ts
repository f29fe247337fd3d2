import { setStyleConverter } from "../../platform/components";
import { createDomDriver } from "./dom-driver";
import { adaptUnits } from "./unit-adapter";

// Styles are converted when an element is created, which is before any `render` could name a driver.
setStyleConverter(adaptUnits);

/** What component pages put between their components and the document. */
export const driver = createDomDriver(adaptUnits);

export default driver;
