/*
 * Publishes a tracker for the main build when the script loads.
 */
import { mainBuild } from "../builds";
import { publishTracker } from "../start";

publishTracker(mainBuild);
