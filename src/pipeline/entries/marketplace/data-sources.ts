/*
 * Creates the marketplace's data sources in one place for plugin and step.
 */
import { marketplaceData } from "../../page-data/builds";
import { createDataSources } from "../../page-data/request/data-sources";

export const sources = createDataSources(marketplaceData);
