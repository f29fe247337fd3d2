/*
 * Starts the console tracker as soon as the script runs.
 */
import { startConsoleTracker } from "../consoles/start";

startConsoleTracker();
