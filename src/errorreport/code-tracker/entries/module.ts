import type { CodeTracker } from "../../../platform/contracts/code-tracker";
import { attempt } from "../../../shared/guarded";
import { globalScope as page } from "../../../shared/runtime";
import { installCodeTracker } from "../install";

// Nothing is installed where there is no document, or where the page has a `batTrack` of its own.
if (page.document) attempt(installCodeTracker);

const ignore = () => {};

/** A plain object: the page-data client replaces its `tesTrack`. */
const codeTracker: CodeTracker = {
  batTrack: page.batTrack ?? ignore,
  tesTrack: page.tesTrack ?? ignore,
  domTrack: page.domTrack ?? ignore,
  batTrackIme: page.batTrackIme ?? ignore,
  tesTrackIme: page.tesTrackIme ?? ignore,
  domTrackIme: page.domTrackIme ?? ignore,
  setBatSpm: page.setBatSpm ?? ignore,
  setCtkSpm: page.setCtkSpm ?? ignore,
  setBatProxy: page.setBatProxy ?? ignore,
  setCtkProxy: page.setCtkProxy ?? ignore,
};

export default codeTracker;
