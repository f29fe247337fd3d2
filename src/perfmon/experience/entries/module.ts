/*
 * Starts the SDK on import and exports what the start returns.
 */
import { startExperienceSdk } from "../start";

export const { VUZ, AutoExpLog, VUZPluginEvent, switchPage, getPageId, switchRoute, getSPMUrl } =
  startExperienceSdk();
