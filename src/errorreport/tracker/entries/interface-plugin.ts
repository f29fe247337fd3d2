/*
 * Publishes `watchApiCalls` as the global `interfaceTrackerPlugin`, where `startConsoleTracker`
 * looks for it.
 */
import { globalScope } from "../../../shared/runtime";
import { watchApiCalls } from "../plugins/api-calls";

globalScope.interfaceTrackerPlugin = watchApiCalls;
