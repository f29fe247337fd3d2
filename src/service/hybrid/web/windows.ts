import type { Callback } from "../types";
import { answer, optionsOf } from "./answer";

export const windows = () => ({
  popWindow(_options?: object, force?: boolean) {
    if (force || history.length === 1) window.close();
    else history.back();
  },
  pushWindow(target: string | { url: string }, callback?: Callback) {
    location.href = optionsOf(target, "url").url;
    answer(callback);
  },
  setTitle(title: string | { text: string }, callback?: Callback) {
    document.title = optionsOf(title, "text").text;
    answer(callback);
  },
});
