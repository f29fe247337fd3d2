/*
 * Installs the standby tracker, records the script's start and exports `App`.
 */
import { recordStep } from "../kit";
import { App } from "./app";
import { installStandbyTracker } from "./standby-loggers";

installStandbyTracker();
recordStep("loadJsSuccess", {}, { echo: true });

export default App;
