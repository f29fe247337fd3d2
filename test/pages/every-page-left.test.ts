// What a page records as it is left. `npm test` looks in Chromium, `npm run test:webkit` in WebKit.
import { afterAll, beforeAll, test } from "vitest";
import { Marketplace } from "../../devserver/marketplace.ts";
import { html } from "../../devserver/server/api.ts";
import { renderBarePage } from "../support/bare-page.ts";
import { createPage, devices, launchBrowser } from "../support/browser.ts";
import { eventually } from "../support/index.ts";
import { launchWebKit } from "../support/webkit.ts";

/**
 * The little that the pages of both browsers have in common and the test needs.
 */
interface Engine {
  newPage(): Promise<{
    goto(url: string): Promise<unknown>;
    evaluate<Value>(read: () => Value): Promise<Value>;
    close(): Promise<unknown>;
  }>;
  close(): unknown;
}

const marketplace = new Marketplace();
let engine: Engine;

beforeAll(async () => {
  // The launchers are given the marketplace, so it has to run first.
  await marketplace.start();
  engine = await launchEngine();
});

afterAll(async () => {
  // `engine` is still undefined if starting failed, hence the `?.`. The browser closes before the
  // server that its pages talk to.
  await engine?.close();
  await marketplace.stop();
});

async function launchEngine(): Promise<Engine> {
  if (process.env.ENGINE === "webkit") {
    const webKit = await launchWebKit(marketplace);
    return { newPage: () => webKit.newPage(devices.phone), close: webKit.close };
  }
  const browser = await launchBrowser(marketplace);
  return { newPage: () => createPage(browser), close: () => browser.close() };
}

test("the records of a tap that leaves the page arrive, each once", async () => {
  // Without beacons the tracker's record depends on an ordinary request that outlives the page.
  // `onclick` runs before the link is followed, so the records start just as the page goes.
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
  const page = await engine.newPage();
  await page.goto(`http://${host}/first`);
  // The tap waits until tallyx has set itself up.
  await eventually(() => page.evaluate(() => !!window.tallyx?.spm_ab)).toBe(true);
  await page.evaluate(() => document.querySelector("a")?.click());
  const taps = () =>
    marketplace.records.all
      .map(({ path }) => path)
      .filter((path) => /tap\.|faultline\.3|fsp\.1|codetrack\.1\.3/.test(path));
  await eventually(() => page.evaluate(() => location.pathname)).toBe("/next");
  // The exact list is what proves "once": a record sent twice would add an eighth path. The paths
  // are sorted because their order of arrival isn't fixed.
  await eventually(() => taps().sort()).toEqual([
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
