/*
 * Creates one reporter, whose settings everything importing this module shares.
 */
import { moduleBuild } from "./builds";
import { createReporter } from "./reporter";

export const { report, reportError, reportApi, setConfig } = createReporter(moduleBuild);
