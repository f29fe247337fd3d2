// The channel pages' promise, on the built files: whichever host fails in whichever way, there are floors or
// the error notice within 20 s, and what fails costs only itself. Here: the campaign, rendered in the browser.
import { isDeepStrictEqual } from "node:util";
import { expect, test } from "vitest";
import { html, script } from "../../../devserver/server/api.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { imageHost } from "../../../src/shared/settings/images.ts";
import { pageDataFallbackHost } from "../../../src/shared/settings/page-data.ts";
import {
  allFloors,
  type Case,
  componentLibrary,
  down,
  gateway,
  hanging,
  headScript,
  isNotBlank,
  late,
  nonsense,
  type Outcome,
  once,
  openFailingChannels,
  promisedMs,
  type Screen,
  styleSheets,
  without,
} from "./failing-channels.ts";

const { marketplace, newPage, startVisit, testCases } = openFailingChannels();

/**
 * Pieces of URLs, used as keys in `failures`: whatever request contains one of them meets that
 * failure.
 */
const solution = "psolution-vndq-solution";
const errorPageScript = "pcom-ark-act-error-page";
const notFound = { response: html("<h1>Not found</h1>", { status: 404 }) };

/** Late, the URL costs nothing; failing for good in any way, it leads to `outcome`. */
function inEveryWay(what: string, where: string, outcome: Outcome, others: Case["failures"] = {}): Case[] {
  // One call gives four cases. For the gateway they are named "the gateway late", "the gateway
  // hanging", "the gateway down" and "the gateway nonsense". `others` fail alongside in all four
  // and would win over `failure` under the same key. Lateness is recognised by comparing with the
  // imported `late` object itself, so a copy of it would be given the wrong outcome.
  return Object.entries({ late, hanging, down, nonsense }).map(([how, failure]) => ({
    name: `${what} ${how}`,
    failures: { [where]: failure, ...others },
    outcome: failure === late ? allFloors : outcome,
  }));
}

/**
 * What the page can't do without leads to the notice, and a lost module costs only its own floor.
 * What has a substitute or is mere decoration costs no floor at all. A file that is lost once must
 * still end in all floors, which holds only if it is requested again.
 */
const cases: Case[] = [
  ...inEveryWay("the CDN", assetsHost, "notice"),
  ...inEveryWay("the head script", headScript, "notice"),
  ...inEveryWay("the solution", solution, "notice"),
  ...inEveryWay("the component library", componentLibrary, "notice"),
  ...inEveryWay("a first-screen module", "pmod-notice/1.0.0/index.js", without("pmod-notice")),
  ...inEveryWay("a later module", "pmod-brand-wall/1.0.0/index.js", without("pmod-brand-wall")),
  ...inEveryWay("the gateway", gateway, allFloors),
  ...inEveryWay("the gateway down, the fallback host", pageDataFallbackHost, "notice", { [gateway]: down }),
  ...inEveryWay("the style sheets", styleSheets, allFloors),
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
    outcome: allFloors,
  },
  { name: "a plugin hanging", failures: { "ability-perflog": hanging }, outcome: allFloors },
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

// Turns the table into tests, so a new failure needs no more than a new entry above.
testCases(cases);

test("with every file 7 s late, no screen waits for another one's", async () => {
  // The key begins with "//", so it matches the host at the start of an address. Three rounds of 7
  // s come to 21 s; the limit of 36 s leaves 15 s to spare and is still well below the 50 s of
  // loading in sequence.
  const visit = await startVisit({ [`//${assetsHost}`]: { lateMs: 7000 } });
  const isComplete = ({ floors }: Screen) => isDeepStrictEqual(floors, allFloors);
  // Three rounds of files: libraries, first screen, later screens. One after another, the screens take 50 s.
  await visit.runUntil(isComplete, 36_000);
  // Compared once more so that a failure lists the floors that are there.
  expect((await visit.read()).floors).toEqual(allFloors);
});

test.each([
  ["the head script", headScript],
  ["the component library", componentLibrary],
])("floors replace the notice when %s comes after it", async (_, where) => {
  // The file comes only when the promised time is over, so the notice has to be up by then. The
  // order of the two expectations matters: the floors must replace a notice that was really shown.
  const visit = await startVisit({ [where]: { lateMs: promisedMs } });
  await visit.expectOutcome("notice");
  await visit.expectOutcome(allFloors);
});

// Both answers report success but carry no usable modules: one has no such field, the other a
// string where a list belongs. The page has to judge the content and not the status.
test.each([{}, { modules: "none", data: {} }])(
  "the fallback serves in place of the data %j",
  async (resultValue) => {
    const body = JSON.stringify({ ret: ["SUCCESS::调用成功"], data: { resultValue } });
    marketplace.addRoute({
      host: "h5api.m.vendaro.com",
      path: "/h5/gatx.lumeria.jumbrel.core.service.route.pagerecommendservice/1.0/",
      // The gateway is asked by script, so the answer is a call of the function that the request
      // names in `callback`.
      handle: ({ url }) => script(`${url.searchParams.get("callback")}(${body})`),
    });
    const visit = await startVisit({});
    await visit.expectOutcome(allFloors);
    // All floors alone would not tell where the data came from; the request to the fallback host
    // does.
    expect(visit.page.requestedUrls).toContainEqual(expect.stringContaining(pageDataFallbackHost));
  },
);

test("a data step that throws ends in the notice, without the wait for the shell's", async () => {
  const page = await newPage({ clock: "paused" });
  // The getter throws as soon as the property is read. It is installed by an init script, so it is
  // in place before the page's own code runs.
  await page.addInitScript(
    `Object.defineProperty(window, "_forceJumbrelReqUrl", { get() { throw Error() } })`,
  );
  const visit = await startVisit({}, { preparedPage: page });
  // Half of the promised time is the limit, so a notice that came only from a timeout near the end
  // of that time would be too late.
  await visit.runUntil(isNotBlank, promisedMs / 2);
  // The comparison is exact: one notice, not two from two places that both noticed the failure,
  // and no floors beside it.
  expect(await visit.read()).toEqual({ notices: 1, floors: [] });
});
