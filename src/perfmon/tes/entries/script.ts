/*
 * Installs the statistics as soon as the script runs.
 */
import { installStatistics } from "../install";

installStatistics();
