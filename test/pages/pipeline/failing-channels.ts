// Channel pages with hosts and files that fail, on a clock that runs no faster than they load.
import { isDeepStrictEqual } from "node:util";
import type { Request, Route } from "playwright";
import { expect, test } from "vitest";
import { withoutDigests } from "../../../build/digests.ts";
import { screens } from "../../../devserver/fixtures/campaign.ts";
import { type Fault, script } from "../../../devserver/server/api.ts";
import { eventually, openMarketplace, type TestPage } from "../../support/index.ts";

export const campaignUrl = "http://pages.vendaro.com/act/winter";

/** The server tells a phone by it. It's none that our apps run on: calls to them would leave requests open. */
const userAgent = "Mozilla/5.0 (Mobile; rv:126.0) Gecko/126.0 Firefox/126.0";

/** Nothing on the page waits for these, and the browser doesn't always tell when such a request has ended. */
const collectors = /^https?:\/\/[^/]*log\./;

export const promisedMs = 20_000;
const clockStepMs = 1000;

// Parts of the URLs of what can fail. A combo fails with any file in it.
export const headScript = "rozadere.js";
export const componentLibrary = "vyxa-components";
export const styleSheets = "index.css";
export const gateway = "h5api.m.";

/** `lateMs` delays each request, on the page's clock. */
type Failure = Fault & { lateMs?: number };

export const late: Failure = { lateMs: 2000 };
// Held in the browser: at the server, six hanging requests would use up a host's HTTP/1.1 connections.
export const hanging: Failure = { lateMs: Number.POSITIVE_INFINITY };
export const down: Failure = { silent: "drop" };
export const nonsense: Failure = { response: script("<h1>Sign in to this network</h1>") };
export const once = (failure: Failure): Failure => ({ ...failure, times: 1 });

export const namesOf = (modules: { fullName: string }[]) =>
  modules.map(({ fullName }) => fullName.replace("@orvq/", ""));
export const allFloors = namesOf(screens.flat());
export const firstFloors = namesOf(screens[0] ?? []);
export const without = (lost: string, floors = allFloors) => floors.filter((name) => name !== lost);

/** What the visitor ends up with: the notice, or the modules that show something, from top to bottom. */
export type Outcome = "notice" | string[];

export interface Case {
  name: string;
  failures: Record<string, Failure>;
  outcome: Outcome;
  /** Default: the campaign page, rendered in the browser. */
  url?: string;
}

export interface Screen {
  notices: number;
  floors: (string | null)[];
}

export const isNotBlank = ({ notices, floors }: Screen) => notices + floors.length > 0;

export function openFailingChannels() {
  const { marketplace, newPage } = openMarketplace();

  const testCases = (cases: Case[]) =>
    test.each(cases)("$name", async ({ failures, outcome, url }) => {
      const visit = await startVisit(failures, { url });
      await visit.runUntil(isNotBlank, promisedMs);
      expect(await visit.read()).toSatisfy(isNotBlank);
      // Markup from the server is there at once; what counts is that it stays.
      if (url && !url.includes("zvh_ssr=off")) await visit.runUntil(() => false, promisedMs);
      await visit.expectOutcome(outcome);
      expect(visit.page.errors.filter((message) => /is not defined/.test(message))).toEqual([]);
      if (outcome === "notice") return;
      expect(await visit.page.locator(".coupons").evaluate((strip) => getComputedStyle(strip).display)).toBe(
        "flex",
      );
    });

  /**
   * Opens the page with a clock that moves only while no request is under way (delayed ones aside), so that the page's
   * timeouts mean the same on a busy machine, and 20 s pass in a moment.
   */
  async function startVisit(
    failures: Case["failures"],
    { url = `${campaignUrl}?zvh_ssr=off`, preparedPage }: { url?: string; preparedPage?: TestPage } = {},
  ) {
    const page = preparedPage ?? (await newPage({ clock: "paused", userAgent }));
    let nowMs = 0;
    const delayed = new Map<Route, number>();
    const pending = new Set<Request>();
    const watch = (request: Request) => {
      if (!collectors.test(request.url())) pending.add(request);
    };
    page.on("request", watch);
    page.on("requestfinished", (request) => pending.delete(request));
    page.on("requestfailed", (request) => pending.delete(request));
    const pendingUrls = () => [...pending].map((request) => request.url());

    for (const [where, { lateMs, ...fault }] of Object.entries(failures)) {
      if (!lateMs) marketplace.faults.set(where, fault);
      else {
        await page.route(
          ({ href }) => withoutDigests(href).includes(where),
          (route) => {
            pending.delete(route.request());
            delayed.set(route, nowMs + lateMs);
          },
        );
      }
    }

    /** A response that has arrived isn't there for the page before its script has run, which another script's end shows. */
    const read = (): Promise<Screen> =>
      page.evaluate(async () => {
        await new Promise<unknown>((resolve) => {
          const last = Object.assign(document.createElement("script"), { src: "data:text/javascript," });
          last.onload = last.onerror = resolve;
          document.documentElement.append(last);
          last.remove();
        });
        scrollTo(0, document.documentElement.scrollHeight);
        const modules = document.querySelectorAll("[mod-name]:not(:empty)");
        return {
          notices: [...document.querySelectorAll("h1")].filter((h1) => h1.textContent === "服务竟然出错了")
            .length,
          floors: [...modules].map((module) => module.getAttribute("mod-name")),
        };
      });

    async function runUntil(isDone: (screen: Screen) => boolean, limitMs: number) {
      while (nowMs < limitMs) {
        await eventually(pendingUrls).toEqual([]);
        if (isDone(await read())) return;
        await page.clock.runFor(clockStepMs);
        nowMs += clockStepMs;
        for (const [route, dueMs] of delayed) {
          if (dueMs > nowMs) continue;
          delayed.delete(route);
          watch(route.request());
          await route.continue();
        }
      }
    }

    async function expectOutcome(outcome: Outcome) {
      const expected = outcome === "notice" ? { notices: 1, floors: [] } : { notices: 0, floors: outcome };
      // Each further screen may have to wait for a timeout of its own.
      await runUntil((screen) => isDeepStrictEqual(screen, expected), nowMs + screens.length * promisedMs);
      expect(await read()).toEqual(expected);
    }

    await page.goto(url, { waitUntil: "commit" });
    return { page, read, runUntil, expectOutcome };
  }

  return { marketplace, newPage, startVisit, testCases };
}
