import { guarded } from "../../shared/guarded";

type Callback = (document: Document) => void;

const waiting: Callback[] = [];
let isReady = document.readyState === "complete";

function becomeReady() {
  isReady = true;
  for (const callback of waiting.splice(0)) guarded(callback, undefined, document);
}
addEventListener("DOMContentLoaded", becomeReady);
addEventListener("load", becomeReady);

/** Calls back once the document is ready; at once when it already is. */
export function ready(callback: Callback) {
  if (isReady) callback(document);
  else waiting.push(callback);
  return ready;
}

/** The form in which other loaders use it as a plugin; they also call it while they build. */
ready.load = (
  _name: string,
  _require: unknown,
  onload: (value: any) => void,
  settings?: { isBuild?: boolean },
) => {
  if (Object(settings).isBuild) onload(null);
  else ready(onload);
};
