import { attempt } from "../../shared/guarded";
import { addGlobalProperties, callSdk } from "./queue";

/** The app that a page of the console is about: its key stands in the URL's path, query or fragment. */
export const appKeyOfPage = () => /[/=]([\da-f]{24})(?:[/?&#]|$)/.exec(location.href)?.[1] ?? "";

function sendPageView() {
  addGlobalProperties({ appkey_g: appKeyOfPage() });
  callSdk("record", "spa-auto-pv", "OTHER", {}, "POST");
}

/** A single-page application shows a new page with each change of the history. */
export function hookHistory() {
  attempt(
    () => {
      window.addEventListener("popstate", sendPageView);
      for (const name of ["pushState", "replaceState"] as const) {
        const change = history[name];
        history[name] = function (...args) {
          const result = change.apply(this, args);
          attempt(sendPageView);
          return result;
        };
      }
    },
    (error) => console.warn("[vantri2statora] error in hookHistory", error),
  );
}
