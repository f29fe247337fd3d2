/*
 * Publishes a tracker for the newer build when the script loads.
 */
import { newerBuild } from "../builds";
import { publishTracker } from "../start";

publishTracker(newerBuild);
