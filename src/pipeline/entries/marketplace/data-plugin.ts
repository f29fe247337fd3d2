/*
 * Binds the data plugin to the sources that the marketplace's data step uses too.
 */
import { createDataPlugin } from "../../page-data/data-plugin";
import { sources } from "./data-sources";

export default createDataPlugin(sources);
