import { onTestFinished, vi } from "vitest";
import { cookieCore } from "./common/cookie-core";
import { readFooterPage } from "./footer/context";

interface Visit {
  /** Path and query. */
  url?: string;
  /** The page's b-code. */
  spm?: string;
  isAndroid?: boolean;
  cookies?: Record<string, string>;
  globals?: Partial<Window>;
  body?: string;
}

/** Makes the test's window a page of the site, until the test ends. Storage lasts from one call to the next. */
export function visit({
  url = "/",
  spm,
  isAndroid = true,
  cookies = {},
  globals = {},
  body = "",
}: Visit = {}) {
  const testUrl = location.href;
  history.replaceState(null, "", url);
  const pageBody = document.createElement("body");
  pageBody.innerHTML = body;
  if (spm) pageBody.dataset.spm = spm;
  document.body = pageBody;
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(
    isAndroid ? "Android 14" : "iPhone; CPU iPhone OS 17_5 like Mac",
  );
  for (const [name, value] of Object.entries(cookies)) cookieCore.set(name, value, { path: "/" });
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  onTestFinished(() => {
    history.replaceState(null, "", testUrl);
    for (const name of Object.keys(cookies)) cookieCore.remove(name, { path: "/" });
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
    vi.useRealTimers();
    localStorage.clear();
    sessionStorage.clear();
  });
  return readFooterPage();
}
