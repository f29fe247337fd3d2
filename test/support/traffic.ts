import { setTimeout as sleep } from "node:timers/promises";
import type { Marketplace } from "../../devserver/marketplace.ts";
import { text } from "../../devserver/server/api.ts";

// WebDriver tells nothing of uncaught errors, so each document gets a first script that does.
const errorPath = "/-/uncaught";
const errorProbe = `<script>for (const type of ["error", "unhandledrejection"]) addEventListener(type, (event) =>
  navigator.sendBeacon("${errorPath}", String(event.error || event.reason || event.message)))</script>`;

/** Collects uncaught errors and failed requests, as the server sees them, from a marketplace as it was started. */
export function watchTraffic(marketplace: Marketplace) {
  const problems: string[] = [];
  let requests = 0;
  marketplace.reset();
  marketplace.intercept = ({ url, body, headers }, response) => {
    // What Chromium asks its maker for, unlike any request of a page, names no accepted type.
    if (!headers.accept) return response;
    requests++;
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
    let seen: number;
    do {
      seen = requests;
      await sleep(quietMs);
    } while (requests > seen);
  }
  return { problems, settled };
}
