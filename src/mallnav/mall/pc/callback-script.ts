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
    // A script that has changed documents never runs. One that came after the timeout would miss its callback.
    document.implementation.createHTMLDocument("").adoptNode(this);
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
