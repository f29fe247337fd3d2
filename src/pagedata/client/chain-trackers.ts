import codeTracker from "../../errorreport/code-tracker/entries/module";
import { tesTrack as nativeTesTrack } from "../../errorreport/code-tracker/entries/native-module";

/** From now on, what the page reports with `tesTrack` reaches the error reporter's collector too. */
export function chainTrackers() {
  if ("rawTesTrack" in codeTracker) return;
  const rawTesTrack = codeTracker.tesTrack;
  Object.assign(codeTracker, { rawTesTrack });
  codeTracker.tesTrack = (key, fields, full) => {
    rawTesTrack(key, fields, full);
    nativeTesTrack(key, fields);
  };
}
