/*
 * Shows a short message over the page and answers the callback once it is gone.
 */
import type { HybridCallback } from "../../../platform/contracts/hybrid";
import { respond, toOptions } from "./calls";

const defaultDurationMs = 1000;

/**
 * Taps pass through the box to the page below, as it takes no pointer events.
 */
const style =
  "position:fixed;top:70%;left:50%;transform:translateX(-50%);z-index:2147483647;pointer-events:none;" +
  "box-sizing:border-box;width:max-content;max-width:60%;padding:10px 16px;border-radius:8px;" +
  "background:rgba(0,0,0,.75);color:#fff;font:14px/1.5 sans-serif;text-align:center;word-wrap:break-word";

export const toast = () => ({
  toast(message: string | { text: string; duration?: number }, callback?: HybridCallback) {
    const { text = "", duration = defaultDurationMs } = toOptions(message, (text) => ({ text }));
    const box = document.createElement("div");
    box.className = "hybrid-toast";
    box.style.cssText = style;
    // Set as text, so markup in a message is shown and not interpreted.
    box.textContent = text;
    // The body doesn't exist yet while the head is being parsed.
    (document.body || document.documentElement).appendChild(box);
    setTimeout(() => {
      box.remove();
      respond(callback);
    }, duration);
  },
});
