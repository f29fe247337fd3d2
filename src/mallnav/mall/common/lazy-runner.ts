import { whenLoaded } from "../../../shared/async/page-ready";
import { merge } from "../../../shared/values/mix";

/** Which moments start the callback; all of them by default. */
export interface LazyOptions {
  callback?: () => void;
  /** In ms; the timeout is this plus the delay after `load`. */
  customDelay?: number;
  scroll?: boolean;
  action?: boolean;
  load?: boolean;
  timeout?: boolean;
}

export type SmartLazy = (callbackOrOptions: (() => void) | LazyOptions, customDelayMs?: number) => void;

interface RunnerOptions {
  /** The body's events that count as the visitor acting. */
  actions?: string[];
  /** Wraps what all triggers but `load` call. */
  debounce?: (trigger: () => void) => () => void;
}

const loadDelayMs = 4000;
export const pointerAndKeyActions = ["mousemove", "keydown", "mousedown"];

/** `smartLazy`, which runs a callback once: when the page has settled, or as soon as the visitor does anything. */
export function createLazyRunner({
  actions = [...pointerAndKeyActions, "touchstart", "touchend"],
  debounce = (trigger) => trigger,
}: RunnerOptions = {}): SmartLazy {
  let loadTime = Date.now();
  whenLoaded(() => {
    loadTime = Date.now();
  });

  return (first, customDelayMs) => {
    const given = typeof first === "function" ? { callback: first, customDelay: customDelayMs } : first;
    const options: LazyOptions = merge({ scroll: true, action: true, load: true, timeout: true }, given);
    // A script in the head has no body yet; its events reach the document as well.
    const body = document.body || document;
    const bodyEvents = options.action ? actions : [];
    const trigger = debounce(run);
    let hasRun = false;

    function run() {
      if (hasRun) return;
      hasRun = true;
      setTimeout(() => options.callback?.());
      for (const type of bodyEvents) body.removeEventListener(type, trigger);
      removeEventListener("scroll", trigger);
      clearTimeout(timer);
    }

    for (const type of bodyEvents) body.addEventListener(type, trigger, { passive: true });
    if (options.scroll) addEventListener("scroll", trigger);
    const timeoutMs = (options.customDelay || loadDelayMs) + loadDelayMs;
    const timer = options.timeout ? setTimeout(trigger, timeoutMs) : undefined;
    if (options.load) whenLoaded(() => setTimeout(run, Math.max(0, loadTime + loadDelayMs - Date.now())));
  };
}
