/*
 * Builds the marketplace's first-screen step on the sources its data plugin uses.
 */
import { createDataStep } from "../../page-data/first-screen-step";
import { sources } from "./data-sources";

export default createDataStep(sources);
