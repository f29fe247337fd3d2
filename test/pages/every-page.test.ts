// Opens all that ships as a page, and leaves one. `npm test` does it in Chromium, `npm run test:webkit` in WebKit.
import { setTimeout as sleep } from "node:timers/promises";
import { afterAll, beforeAll, expect, test } from "vitest";
import { Marketplace } from "../../devserver/marketplace.ts";
import { html, text } from "../../devserver/server/api.ts";
import { renderBarePage } from "../support/bare-page.ts";
import { createPage, devices, launchBrowser } from "../support/browser.ts";
import { eventually } from "../support/index.ts";
import { shippedVisits, type Visit, type VisitDevice } from "../support/shipped-visits.ts";
import { launchWebKit } from "../support/webkit.ts";

interface Engine {
  newPage(device: VisitDevice): Promise<{
    goto(url: string): Promise<unknown>;
    evaluate<Value>(read: () => Value): Promise<Value>;
    close(): Promise<unknown>;
  }>;
  close(): unknown;
}

const marketplace = new Marketplace();
let engine: Engine;

beforeAll(async () => {
  await marketplace.start();
  [engine] = await Promise.all([launchEngine(), marketplace.content.manifest()]);
});

afterAll(async () => {
  await engine?.close();
  await marketplace.stop();
});

/** The pages' first samples keep these from trying the app by themselves. */
const visitsThatTryTheApp: Visit[] = [
  ["app-download", "https://m.lumeria.com/download?type=detail&key=123"],
  ["tradelyn-home", "https://m.tradelyn.com/?bucket=footer"],
].map(([name, url = ""]) => ({ name: `${name}, trying the app`, device: "iphone", url }));

test.each([...(await shippedVisits()), ...visitsThatTryTheApp])(
  "$name opens cleanly: $device",
  async ({ device, url }) => {
    const traffic = watchTraffic();
    const page = await engine.newPage(device);
    try {
      await page.goto(url);
      // biome-ignore lint/performance/useDomNodeTextContent: only text that is shown counts, not that of scripts.
      await eventually(() => page.evaluate(() => document.body.innerText.trim())).not.toBe("");
      await traffic.settled();
      // WebKit's page about a URL that it can't show has no address of its own.
      expect(await page.evaluate(() => location.href)).toMatch(/^https?:/);
      const overflowPx = await page.evaluate(
        () => document.documentElement.scrollWidth - document.documentElement.clientWidth,
      );
      expect({ problems: traffic.problems, overflowPx }).toEqual({ problems: [], overflowPx: 0 });
    } finally {
      await page.close();
    }
  },
);

test("the records of a tap that leaves the page arrive, each once", async () => {
  const traffic = watchTraffic();
  const firstPage = await renderBarePage(marketplace, {
    head: `<meta name="spm-id" content="a1.b2">`,
    scripts: ["tallyx", "faultline2", "tracker", "code-tracker"],
    body: `<a href="/next" onclick="record()">Buy</a><script>
      const tracker = new Tracker({ pid: "shop", useSendBeacon: false });
      function record() {
        for (let i = 0; i < 4; i++) tallyx.record("/tap." + i, "CLK", "a=" + i, "GET");
        tracker.log("tap", { code: 11 });
        Faultline2.push({ msg: "tap", sampling: 1 });
        tesTrackIme("tap", ["tap"]);
      }
    </script>`,
  });
  const host = "www.vendaro.com";
  marketplace.addRoute({ host, path: "/first", handle: () => html(firstPage) });
  marketplace.addRoute({ host, path: "/next", handle: () => html("<p>Next</p>") });
  // The next page is there before the collector has responded.
  marketplace.faults.set("/tap.", { delayMs: 700 });
  const page = await engine.newPage("iphone");
  await page.goto(`http://${host}/first`);
  await eventually(() => page.evaluate(() => !!window.tallyx?.spm_ab && !!window.tallyx.record)).toBe(true);
  await page.evaluate(() => document.querySelector("a")?.click());
  const taps = () =>
    marketplace.records.all
      .filter(({ path, body }) =>
        // The reporter also sends records of its own.
        path === "/faultline.3"
          ? /msg\W\w*tap/.test(String(body))
          : /tap\.|fsp\.1|codetrack\.1\.3/.test(path),
      )
      .map(({ path }) => path);
  await eventually(() => page.evaluate(() => location.pathname)).toBe("/next");
  await eventually(() => new Set(taps()).size).toBe(7);
  await traffic.settled();
  expect(taps().sort()).toEqual([
    "/codetrack.1.3",
    "/faultline.3",
    "/fsp.1.1",
    "/tap.0",
    "/tap.1",
    "/tap.2",
    "/tap.3",
  ]);
  await page.close();
});

async function launchEngine(): Promise<Engine> {
  if (process.env.ENGINE === "webkit") {
    const webKit = await launchWebKit(marketplace);
    return { newPage: (device) => webKit.newPage(devices[device]), close: webKit.close };
  }
  const browser = await launchBrowser(marketplace);
  return { newPage: (device) => createPage(browser, { device }), close: () => browser.close() };
}

// WebDriver tells nothing of uncaught errors, so each document gets a first script that does. It also tells of
// listeners to "unload": browsers keep no page that has one for the back button.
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
}</script>`;

/** Collects uncaught errors and failed requests, as the server sees them. */
function watchTraffic() {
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
