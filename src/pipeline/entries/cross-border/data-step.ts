/*
 * Creates one set of cross-border data sources and builds both the tab loader and the first-screen
 * step on it; the data plugin imports the same set.
 */
import { crossBorderData } from "../../page-data/builds";
import { createTabLoader } from "../../page-data/cross-border/tab-loader";
import { createDataStep } from "../../page-data/first-screen-step";
import { createDataSources } from "../../page-data/request/data-sources";

export const sources = createDataSources(crossBorderData);
export const TabDataLoader = createTabLoader(sources);
export default createDataStep(sources);
