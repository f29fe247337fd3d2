import { cancelScript } from "../../../shared/network/script-element";
import { globalsByName } from "../../../shared/runtime";

/** Loads a script that calls the global `callbackName`. `onDone` gets what it passed, or nothing when it has failed. */
export function loadCallbackScript(
  url: string,
  callbackName: string,
  timeoutSeconds: number,
  onDone: (data?: unknown) => void,
) {
  let data: unknown;
  globalsByName[callbackName] = (value: unknown) => {
    data = value;
  };
  function finish(this: HTMLElement) {
    // If it came after the timeout, it would miss its callback.
    cancelScript(this);
    delete globalsByName[callbackName];
    onDone(data);
  }
  window.rozadere?.getScript(url, {
    success: finish,
    error: finish,
    charset: "utf-8",
    timeout: timeoutSeconds,
    crossorigin: false,
  });
}
