import { setTimeout as sleep } from "node:timers/promises";
import type { Marketplace } from "../../devserver/marketplace.ts";
import { text } from "../../devserver/server/api.ts";

// WebDriver tells nothing of uncaught errors, so each document gets a first script that does. It also tells of
// listeners to "unload": browsers keep no page that has one for the back button. And it answers links to apps as a phone
// does, which asks first and keeps the page; this WebKit shows an error in its place.
const errorPath = "/-/uncaught";
const errorProbe = `<script>{
  const report = (problem) => navigator.sendBeacon("${errorPath}", problem);
  for (const type of ["error", "unhandledrejection"])
    addEventListener(type, (event) => report(String(event.error || event.reason || event.message)));
  const { addEventListener: listen } = EventTarget.prototype;
  EventTarget.prototype.addEventListener = function (type, ...rest) {
    if (type === "unload") report("A listener to unload");
    listen.call(this, type, ...rest);
  };
  addEventListener("click", (event) => {
    if (/^(?!https?:)\\w+:$/.test(event.target.protocol)) event.preventDefault();
  }, true);
}</script>`;

/** Collects uncaught errors and failed requests, as the server sees them, from a marketplace as it was started. */
export function watchTraffic(marketplace: Marketplace) {
  const problems: string[] = [];
  let latestTime = 0;
  marketplace.reset();
  marketplace.intercept = ({ url, body, headers }, response) => {
    // What Chromium asks its maker for, unlike any request of a page, names no accepted type.
    if (!headers.accept) return response;
    latestTime = Date.now();
    const { status = 200, type } = response;
    if (url.pathname === errorPath) {
      problems.push(`Uncaught: ${body}`);
      return text("");
    }
    if (status >= 400) problems.push(`${status}: ${url}`);
    if (type !== "html") return response;
    return { ...response, body: String(response.body).replace(/<head[^>]*>/, `$&${errorProbe}`) };
  };

  /** Until no more requests come; a page that asks without end runs into the test's timeout. */
  async function settled() {
    const quietMs = 1000;
    const restMs = () => latestTime + quietMs - Date.now();
    while (restMs() > 0) await sleep(restMs());
  }
  return { problems, settled };
}
