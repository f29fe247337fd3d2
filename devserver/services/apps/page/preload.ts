/*
 * Covers the page with a simulated home screen while it loads beneath. `preloadIfAsked` builds the
 * screen, `markPreloadReady` records the outcome, and a click on the banner either uncovers the
 * page or loads it anew. The two functions share `isReady` and `status`.
 */
import { element } from "../../../../src/shared/markup.ts";

const styles = {
  screen:
    "position:fixed;inset:0;z-index:99999;display:grid;place-content:center;gap:16px;padding:24px;" +
    "background:#fff6f0;color:#333;font:15px/1.5 sans-serif;text-align:center",
  banner:
    "padding:40px 56px;border:0;border-radius:16px;background:#a9523c;color:#fff;font-size:22px;cursor:pointer",
};

let isReady = false;
let status: HTMLElement | undefined;

/**
 * A failure leaves the text alone and makes the banner load the page normally.
 */
export function markPreloadReady(success: boolean) {
  isReady = success;
  if (status && success) status.textContent = "The page is pre-loaded behind this screen.";
}

/** With "_bzq_preload=true" in its URL, the page loads behind the app's home screen, whose banner opens it. */
export function preloadIfAsked() {
  const url = new URL(location.href);
  if (url.searchParams.get("_bzq_preload") !== "true") return;
  // The iPhone app leaves that to the page.
  if (!/iPhone/.test(navigator.userAgent)) window._bzq_preload = true;
  // Without the parameter, the page that `open` loads doesn't bring the home screen up again.
  url.searchParams.delete("_bzq_preload");
  url.searchParams.set("spm", "a2141.home.banner.d1");

  function open() {
    if (!isReady) return location.replace(url);
    const fire = (name: string, param: object) =>
      document.dispatchEvent(Object.assign(new Event(`BZQ.Event.Preload.${name}`), { param }));
    // Listeners get BeforeAttach while the page is still covered; Attach follows once the screen
    // is gone.
    fire("BeforeAttach", { pageUrl: url.href });
    screen.remove();
    fire("Attach", { url: url.href });
  }

  status = element("p", { role: "status" }, "Pre-loading the page…");
  const banner = element("button", { style: styles.banner, onclick: open }, "Open the campaign");
  const screen = element(
    "div",
    { style: styles.screen, lang: "en" },
    element("b", {}, "The app's home screen"),
    banner,
    status,
  );
  document.documentElement.append(screen);
}
