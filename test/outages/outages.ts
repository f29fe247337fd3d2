import { setTimeout as sleep } from "node:timers/promises";
import type { Route } from "playwright";

interface Outage {
  /** What becomes of each request to the host. */
  handle(route: Route): unknown;
  /** By then the page must show its content or a notice. Real time: not all timeouts obey a fake clock. */
  watchMs: number;
}

const lateMs = 7000;

/** Proxies and servers that fail still let pages read the response. */
const failureHeaders = async (route: Route) => ({
  "access-control-allow-origin": (await route.request().headerValue("origin")) ?? "*",
  "access-control-allow-credentials": "true",
});

export const outages = {
  late: { handle: (route) => sleep(lateMs).then(() => route.continue()), watchMs: 35_000 },
  hanging: { handle() {}, watchMs: 35_000 },
  broken: {
    handle: async (route) =>
      route.fulfill({ status: 503, headers: await failureHeaders(route), body: "Service Unavailable" }),
    watchMs: 20_000,
  },
} satisfies Record<string, Outage>;

export type OutageName = keyof typeof outages;
