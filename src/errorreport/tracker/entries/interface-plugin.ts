import { watchApiCalls } from "../plugins/api-calls";

window.interfaceTrackerPlugin = watchApiCalls;
