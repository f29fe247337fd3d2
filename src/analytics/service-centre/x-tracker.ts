// `XTracker`, for the service centre's pages: the action logger, the quality logger and the element tagger.
import "../../errorreport/quality-logger/script";
import { isObject } from "../../shared/values/objects";
import { createActionLogger } from "./action-logger";
import { createElementTagger } from "./element-tagger";

declare global {
  interface Window {
    XTracker?: ReturnType<typeof createTracker>;
    XLogTracker?: ReturnType<typeof createActionLogger>;
    XGvlqTracker?: ReturnType<typeof createElementTagger>;
  }
}

function createTracker() {
  // Each part also stands on `window` by itself, and both ways lead to the same object and state.
  const bhr = (window.XLogTracker = createActionLogger());
  const gvlq = (window.XGvlqTracker = createElementTagger());
  const qty = window.XQtyTracker;

  /** Configures both loggers. */
  function init(options: unknown) {
    if (!isObject(options)) return console.error("XTracker options must object json format");
    // Stricter than `initConfig`, which accepts an empty `appname`.
    if (!options.appname) return console.error('XTracker options must contain "appname" field');
    // May write the key, checksum and nick into `options`, which the quality logger then receives
    // too.
    bhr.initConfig(options);
    qty?.init(options);
  }
  return { init, bhr, qty, gvlq };
}

// On a second run the first tracker stays, and with it the sessions already open.
window.XTracker ??= createTracker();
