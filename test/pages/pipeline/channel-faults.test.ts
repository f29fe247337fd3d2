// The channel pages' promise, on the built files: whichever host fails in whichever way, there are floors or
// the error notice within 20 s, and what fails costs only itself.

import { isDeepStrictEqual } from "node:util";
import type { Request, Route } from "playwright";
import { expect, test } from "vitest";
import { withoutDigests } from "../../../build/digests.ts";
import { screens } from "../../../devserver/fixtures/campaign.ts";
import { channelContent } from "../../../devserver/fixtures/cross-border.ts";
import { type Fault, html, script } from "../../../devserver/server/api.ts";
import { urlOf } from "../../../pages/channel-cross-border/channel.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { crossBorderFallbackHost } from "../../../src/shared/settings/channel-pages.ts";
import { imageHost } from "../../../src/shared/settings/images.ts";
import { pageDataFallbackHost } from "../../../src/shared/settings/page-data.ts";
import { eventually, openMarketplace, type TestPage } from "../../support/index.ts";

const { marketplace, newPage } = openMarketplace();

const campaignUrl = "http://pages.vendaro.com/act/winter";
const importChannelUrl = "https://pages.lumeria.com/wow/jinkou/act/index";

/** The server tells a phone by it. It's none that our apps run on: calls to them would leave requests open. */
const userAgent = "Mozilla/5.0 (Mobile; rv:126.0) Gecko/126.0 Firefox/126.0";

/** Nothing on the page waits for these, and the browser doesn't always tell when such a request has ended. */
const collectors = /^https?:\/\/[^/]*log\./;

const promisedMs = 20_000;
const clockStepMs = 1000;

// Parts of the URLs of what can fail. A combo fails with any file in it.
const headScript = "rozadere.js";
const solution = "psolution-vndq-solution";
const componentLibrary = "vyxa-components";
const styleSheets = "index.css";
const gateway = "h5api.m.";
const errorPageScript = "pcom-ark-act-error-page";

/** `lateMs` delays each request, on the page's clock. */
type Failure = Fault & { lateMs?: number };

const late: Failure = { lateMs: 2000 };
// Held in the browser: at the server, six hanging requests would use up a host's HTTP/1.1 connections.
const hanging: Failure = { lateMs: Number.POSITIVE_INFINITY };
const down: Failure = { silent: "drop" };
const notFound: Failure = { response: html("<h1>Not found</h1>", { status: 404 }) };
const nonsense: Failure = { response: script("<h1>Sign in to this network</h1>") };
const once = (failure: Failure): Failure => ({ ...failure, times: 1 });

const namesOf = (modules: { fullName: string }[]) =>
  modules.map(({ fullName }) => fullName.replace("@orvq/", ""));
const allFloors = namesOf(screens.flat());
const firstFloors = namesOf(screens[0] ?? []);
const without = (lost: string, floors = allFloors) => floors.filter((name) => name !== lost);

/** A title is an element of its own there. */
const firstImportFloors = [
  "pmod-import-banner",
  "pmod-category-links",
  "pmod-coupon-strip",
  "floor-title",
  "pmod-goods-pairs",
];
const importFloors = [
  ...firstImportFloors,
  ...["pmod-brand-wall", "pmod-goods-list", "pmod-goods-pairs"].flatMap((name) => ["floor-title", name]),
];

/** The shell has the first screen's styles; these modules bring their own. */
const withInlineStyles = allFloors.filter(
  (name) => !/brand-wall|top-sellers|origin-story|festival-rules/.test(name),
);

/** What the visitor ends up with: the notice, or the modules that show something, from top to bottom. */
type Outcome = "notice" | string[];

interface Case {
  name: string;
  failures: Record<string, Failure>;
  outcome: Outcome;
  /** Default: the campaign page, rendered in the browser. */
  url?: string;
}

/** Late, the URL costs nothing; failing for good in any way, it leads to `outcome`. */
function inEveryWay(what: string, where: string, outcome: Outcome, others: Case["failures"] = {}): Case[] {
  return Object.entries({ late, hanging, down, nonsense }).map(([how, failure]) => ({
    name: `${what} ${how}`,
    failures: { [where]: failure, ...others },
    outcome: failure === late ? allFloors : outcome,
  }));
}

const cases: Case[] = [
  ...inEveryWay("the CDN", assetsHost, "notice"),
  ...inEveryWay("the head script", headScript, "notice"),
  ...inEveryWay("the solution", solution, "notice"),
  ...inEveryWay("the component library", componentLibrary, "notice"),
  ...inEveryWay("a first-screen module", "pmod-notice/1.0.0/index.js", without("pmod-notice")),
  ...inEveryWay("a later module", "pmod-brand-wall/1.0.0/index.js", without("pmod-brand-wall")),
  ...inEveryWay("the gateway", gateway, allFloors),
  ...inEveryWay("the gateway down, the fallback host", pageDataFallbackHost, "notice", { [gateway]: down }),
  ...inEveryWay("the style sheets", styleSheets, withInlineStyles),
  {
    name: "a 404 for every combo with one module in it",
    failures: { "pmod-brand-wall": notFound },
    outcome: without("pmod-brand-wall"),
  },
  { name: "a style sheet lost once", failures: { [styleSheets]: once(notFound) }, outcome: allFloors },
  { name: "the head script lost once", failures: { [headScript]: once(nonsense) }, outcome: allFloors },
  { name: "the solution lost once", failures: { [solution]: once(notFound) }, outcome: allFloors },
  {
    name: "the component library lost once",
    failures: { [componentLibrary]: once(notFound) },
    outcome: allFloors,
  },
  {
    name: "a module whose style sheet hangs",
    failures: { "pmod-brand-wall/1.0.0/index.css": hanging },
    outcome: without("pmod-brand-wall"),
  },
  { name: "a plugin that can't be parsed", failures: { "ability-perflog": nonsense }, outcome: allFloors },
  {
    name: "images and collectors hanging",
    failures: { [imageHost]: hanging, "orvqlog.com": hanging },
    outcome: allFloors,
  },
  {
    name: "both sources of data and the error page's script hanging",
    failures: { [gateway]: hanging, [pageDataFallbackHost]: hanging, [errorPageScript]: hanging },
    outcome: "notice",
  },
];

// The cross-border page shares engine, loader and most of its shell. These are the cases in which it differs.
const { home, discover } = channelContent;
const homeFloors = namesOf(home.screens.flat());
const firstHomeFloors = namesOf(home.screens[0] ?? []);
const onHome = (
  name: string,
  failures: Case["failures"],
  outcome: Outcome,
  query = "?zvh_ssr=off",
): Case => ({
  name: `cross-border: ${name}`,
  url: urlOf(home) + query,
  failures,
  outcome,
});

const crossBorderCases = [
  onHome("the CDN late", { [assetsHost]: late }, homeFloors),
  onHome("the CDN hanging", { [assetsHost]: hanging }, "notice"),
  onHome("the head script down", { [headScript]: down }, "notice"),
  onHome("the solution nonsense", { "psolution-lmg-solution": nonsense }, "notice"),
  onHome("the module container down", { "pcom-lmg-module-group": down }, "notice"),
  onHome("the tabs hanging", { "pmod-channel-tabs": hanging }, without("pmod-channel-tabs", homeFloors)),
  onHome("the gateway hanging", { [gateway]: hanging }, homeFloors),
  onHome("both sources of data down", { [gateway]: down, [crossBorderFallbackHost]: down }, "notice"),
  onHome(
    "style sheets and the bottom bar hanging",
    { [styleSheets]: hanging, "lmg-website-tabbar": hanging },
    homeFloors,
  ),
  onHome(
    "rendered into the data, the component library late",
    { [componentLibrary]: { lateMs: 8000 } },
    homeFloors,
    "?zvh_ssr=data",
  ),
  {
    name: "cross-border: the second screen's data before the step that says where its modules lie",
    url: `${urlOf(discover)}?zvh_ssr=off`,
    failures: { "ability-module-loader": { lateMs: 4000 } },
    outcome: namesOf(discover.screens.flat()),
  },
];

// As they are served, with their first screen: whatever fails, that stays.
const servedPages = [
  { page: "the campaign", url: campaignUrl, first: firstFloors, all: allFloors },
  { page: "cross-border", url: urlOf(home), first: firstHomeFloors, all: homeFloors },
  { page: "the import channel", url: importChannelUrl, first: firstImportFloors, all: importFloors },
];
const servedCases = servedPages.flatMap(({ page, url, first, all }) => {
  const asServed = (name: string, failures: Case["failures"], outcome: Outcome): Case => ({
    name: `${page} as served, ${name}`,
    failures,
    outcome,
    url,
  });
  return [
    asServed("the CDN late", { [`//${assetsHost}`]: late }, all),
    asServed("the CDN hanging", { [assetsHost]: hanging }, first),
    asServed("the CDN down", { [assetsHost]: down }, first),
    asServed("the head script lost once", { [headScript]: once(nonsense) }, all),
    asServed("all modules down", { "pmod-": down }, first),
    asServed("the gateway hanging", { [gateway]: hanging }, all),
    asServed("images hanging", { [imageHost]: hanging }, all),
  ];
});

test.each([...cases, ...crossBorderCases, ...servedCases])("$name", async ({ failures, outcome, url }) => {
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

test("with every file 7 s late, no screen waits for another one's", async () => {
  const visit = await startVisit({ [`//${assetsHost}`]: { lateMs: 7000 } });
  const isComplete = ({ floors }: Screen) => isDeepStrictEqual(floors, allFloors);
  // Three rounds of files: libraries, first screen, later screens. One after another, the screens take 50 s.
  await visit.runUntil(isComplete, 36_000);
  expect((await visit.read()).floors).toEqual(allFloors);
});

test.each([
  ["the head script", headScript],
  ["the component library", componentLibrary],
])("floors replace the notice when %s comes after it", async (_, where) => {
  const visit = await startVisit({ [where]: { lateMs: promisedMs } });
  await visit.expectOutcome("notice");
  await visit.expectOutcome(allFloors);
});

test.each([{}, { modules: "none", data: {} }])(
  "the fallback serves in place of the data %j",
  async (resultValue) => {
    const body = JSON.stringify({ ret: ["SUCCESS::调用成功"], data: { resultValue } });
    marketplace.addRoute({
      host: "h5api.m.vendaro.com",
      path: "/h5/gatx.lumeria.jumbrel.core.service.route.pagerecommendservice/1.0/",
      handle: ({ url }) => script(`${url.searchParams.get("callback")}(${body})`),
    });
    const visit = await startVisit({});
    await visit.expectOutcome(allFloors);
    expect(visit.page.requestedUrls).toContainEqual(expect.stringContaining(pageDataFallbackHost));
  },
);

test("a data step that throws ends in the notice, without the wait for the shell's", async () => {
  const page = await newPage({ clock: "paused" });
  await page.addInitScript(
    `Object.defineProperty(window, "_forceJumbrelReqUrl", { get() { throw Error() } })`,
  );
  const visit = await startVisit({}, { preparedPage: page });
  await visit.runUntil(isNotBlank, promisedMs / 2);
  expect(await visit.read()).toEqual({ notices: 1, floors: [] });
});

interface Screen {
  notices: number;
  floors: (string | null)[];
}

const isNotBlank = ({ notices, floors }: Screen) => notices + floors.length > 0;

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

  const read = (): Promise<Screen> =>
    page.evaluate(() => {
      scrollTo(0, document.documentElement.scrollHeight);
      const modules = document.querySelectorAll("[mod-name]:not(:empty)");
      return {
        notices: [...document.querySelectorAll("h1")].filter((h1) => h1.textContent === "服务竟然出错了")
          .length,
        floors: [...modules].map((module) => module.getAttribute("mod-name")),
      };
    });

  /** A response that has arrived isn't there for the page before its script has run, which another script's end shows. */
  const scriptsHaveRun = () =>
    page.evaluate(
      () =>
        new Promise<void>((resolve) => {
          const last = Object.assign(document.createElement("script"), { src: "data:text/javascript," });
          last.onload = last.onerror = () => resolve();
          document.documentElement.append(last);
          last.remove();
        }),
    );

  async function runUntil(isDone: (screen: Screen) => boolean, limitMs: number) {
    while (nowMs < limitMs) {
      await eventually(pendingUrls).toEqual([]);
      await scriptsHaveRun();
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
