import { setTimeout as sleep } from "node:timers/promises";
import type { Page, Route } from "playwright";

interface Outage {
  /** What becomes of each request to the host. */
  handle?(route: Route): Promise<void> | undefined;
  /** What happens to the page as a whole, whatever host it talks to. */
  happen?(page: Page): Promise<void>;
  /** By then the page must show its content or a notice. Real time: not all timeouts obey a fake clock. */
  watchMs: number;
  /** Everything can be had, so in the end everything must be there. */
  losesNothing?: true;
}

const lateMs = 7000;
/** Within the time limits of whatever a page needs. */
const slowMs = 1500;
const tunnelMs = 8000;

const scrollToEnd = (page: Page) => page.evaluate("scrollTo(0, document.documentElement.scrollHeight)");

/** Proxies and servers that fail still let pages read the response. */
const failureHeaders = async (route: Route) => ({
  "access-control-allow-origin": (await route.request().headerValue("origin")) ?? "*",
  "access-control-allow-credentials": "true",
});

const named = {
  late: { handle: (route) => sleep(lateMs).then(() => route.continue()), watchMs: 35_000 },
  slow: {
    handle: (route) => sleep(slowMs).then(() => route.continue()),
    watchMs: 20_000,
    losesNothing: true,
  },
  hanging: { handle: () => undefined, watchMs: 35_000 },
  broken: {
    handle: async (route) =>
      route.fulfill({ status: 503, headers: await failureHeaders(route), body: "Service Unavailable" }),
    watchMs: 20_000,
  },
  /** The visitor scrolls on in a tunnel, and comes out of it. */
  "offline for a while": {
    async happen(page) {
      await page.waitForLoadState("load");
      await page.context().setOffline(true);
      await scrollToEnd(page);
      await sleep(tunnelMs);
      await page.context().setOffline(false);
      await scrollToEnd(page);
    },
    watchMs: 10_000,
    losesNothing: true,
  },
} satisfies Record<string, Outage>;

export type OutageName = keyof typeof named;
export const outages: Record<OutageName, Outage> = named;
