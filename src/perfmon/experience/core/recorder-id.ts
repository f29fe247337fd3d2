import { globalsByName } from "../../../shared/runtime";
import { asRecord } from "../../../shared/values/objects";
import type { ExperienceSdk } from "./contract";

/** While the session-replay recorder runs, records name its recording, so that one leads to the other. */
export function noteRecording(sdk: ExperienceSdk) {
  const contexts = asRecord(asRecord(globalsByName.mrv).global).recordingContexts;
  const [context] = contexts instanceof Map ? contexts.values() : Object.values(asRecord(contexts));
  const { appKey, recordingId, isRecording } = asRecord(context);
  if (!appKey || !recordingId || !isRecording) return;
  const id = `${appKey},${recordingId}`;
  if (sdk.getConfig("mirrovo_id") !== id) sdk.setConfig("mirrovo_id", id);
}
