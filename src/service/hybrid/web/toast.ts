import type { Callback } from "../types";
import { answer, optionsOf } from "./answer";

const style =
  "position:fixed;top:70%;left:50%;transform:translateX(-50%);z-index:2147483647;pointer-events:none;" +
  "box-sizing:border-box;width:max-content;max-width:60%;padding:10px 16px;border-radius:8px;" +
  "background:rgba(0,0,0,.75);color:#fff;font:14px/1.5 sans-serif;text-align:center;word-wrap:break-word";

export const toast = () => ({
  /** `duration` is in milliseconds. */
  toast(message: string | { text: string; duration?: number }, callback?: Callback) {
    const { text, duration = 1000 } = optionsOf(message, "text");
    const box = document.createElement("div");
    box.className = "hybrid-toast";
    box.style.cssText = style;
    box.textContent = text;
    (document.body || document.documentElement).appendChild(box);
    setTimeout(() => {
      box.remove();
      answer(callback);
    }, duration);
  },
});
