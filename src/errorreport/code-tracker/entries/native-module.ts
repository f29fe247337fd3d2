/*
 * One tracker is created at load, so all importers share its step times.
 */
import { createNativeTracker } from "../native-tracker";

export const {
  batTrack,
  ctkTrack,
  tesTrack,
  domTrack,
  spyTrack,
  setBatProxy,
  report,
  reportError,
  reportApi,
  setConfig,
} = createNativeTracker();
