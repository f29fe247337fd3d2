import { guarded } from "../../shared/guarded";
import { asRecord } from "../../shared/values/objects";

type Callback = (document: Document) => void;

export interface Ready {
  /** Calls back once the document is ready; at once when it already is. */
  (callback: Callback): Ready;
  /** The form in which other loaders use it as a plugin; they also call it while they build. */
  load(
    name: string,
    require: unknown,
    onload: (document: Document | null) => void,
    settings?: { isBuild?: boolean },
  ): void;
}

/** Before the event, while deferred scripts still run, the state is the same as after it. */
const hasBeenParsed = () =>
  document.readyState === "interactive" && performance.timing.domContentLoadedEventStart > 0;

export function createReady() {
  const waiting: Callback[] = [];
  let isReady = document.readyState === "complete" || hasBeenParsed();
  const onReady = () => {
    isReady = true;
    for (const callback of waiting.splice(0)) guarded(callback, undefined, document);
  };
  addEventListener("DOMContentLoaded", onReady);
  addEventListener("load", onReady);

  const ready: Ready = (callback) => {
    if (isReady) callback(document);
    else waiting.push(callback);
    return ready;
  };
  ready.load = (_name, _require, onload, settings) => {
    if (asRecord(settings).isBuild) onload(null);
    else ready(onload);
  };
  return ready;
}
