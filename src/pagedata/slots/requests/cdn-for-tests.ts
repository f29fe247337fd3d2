import { vi } from "vitest";
import { globalsByName } from "../../../shared/runtime";

/** What a script does when it runs; it gets the callback name of its URL. */
type Script = (callbackName: string) => void;

/** Serves the page's scripts in place of the CDN; a URL without a script fails. Returns the requested URLs. */
export function serveScripts(find: (url: string) => Script | undefined) {
  const requested: string[] = [];
  vi.spyOn(document.head, "appendChild").mockImplementation((element) => {
    if (!(element instanceof HTMLScriptElement)) return document.head.insertBefore(element, null);
    const url = element.getAttribute("src") ?? "";
    requested.push(url.replace(/[?&]callback=.*/, ""));
    const script = find(url);
    setTimeout(() => {
      if (!script) return element.onerror?.("");
      script(/callback=(.*)/.exec(url)?.[1] ?? "");
      element.onload?.(new Event("load"));
    });
    return element;
  });
  return requested;
}

/** A fallback file: it hands the data to its callback, if that exists. */
export const fallbackScript = (data: unknown) => (callbackName: string) => {
  const callback = globalsByName[callbackName];
  if (typeof callback === "function") callback(data);
};
