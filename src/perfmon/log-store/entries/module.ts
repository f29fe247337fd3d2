/*
 * Importing this module reads the console's context at once, for the default factory.
 */
import { createConsoleLoggerFactory } from "../console-logger";

export { chooseStoreByEnv } from "../console-logger";
export { flattenObject } from "../flatten-object";
export { createLoggerFactory } from "../logger";

export default createConsoleLoggerFactory();
