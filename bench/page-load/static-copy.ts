import type { Browser } from "playwright";
import { newPhonePage } from "./phone.ts";

export interface MeasuredPage {
  url: string;
  /** A CSS selector that matches from the moment that the first screen is in the document. */
  firstScreen: string;
  /** For a repeat visit: the visit before it lasts until this expression holds. */
  repeatsOnce?: string;
}

/**
 * The page's first screen as one would write it by hand: the same markup, style sheets in the head, no scripts.
 * It is taken in the task that renders the first screen, so no later screen can get into it.
 */
export async function takeStaticCopy(browser: Browser, { url, firstScreen }: MeasuredPage) {
  const page = await newPhonePage(browser);
  await page.addInitScript(copyWhenRendered, firstScreen);
  await page.goto(url, { waitUntil: "commit" });
  const copy = await page.waitForFunction(() => window.staticCopy);
  const html = `<!doctype html>${await copy.jsonValue()}`;
  await page.close();
  return html;
}

declare global {
  interface Window {
    staticCopy?: string;
  }
}

/** Runs in the page. */
function copyWhenRendered(firstScreen: string) {
  new MutationObserver((_, observer) => {
    if (!document.querySelector(firstScreen)) return;
    observer.disconnect();
    const copy = new DOMParser().parseFromString(document.documentElement.outerHTML, "text/html");
    for (const script of copy.querySelectorAll("script, link[as=script]")) script.remove();
    copy.head.append(...copy.querySelectorAll("style, link[rel=stylesheet]"));
    window.staticCopy = copy.documentElement.outerHTML;
  }).observe(document, { childList: true, subtree: true });
}
