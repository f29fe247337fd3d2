/*
 * Installs the statistics on import and exports the resulting object.
 */
import { installStatistics } from "../install";

export default installStatistics();
