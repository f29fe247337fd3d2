/*
 * Compares what module loaders cost when they load the same tree of modules. Each loader first
 * writes its files into the marketplace's content and returns its page; the visits then reuse
 * both. A visit serves that page through the browser's debugging session, counts the files that
 * follow, and profiles the loader's scripts until the tree has its total. The rows hold medians
 * over all rounds.
 */
import { gzipSync } from "node:zlib";
import type { Measurement } from "../measurement.ts";
import { median } from "../median.ts";
import { type Loader, loaders } from "../module-loaders/loaders.ts";
import { moduleTree } from "../module-loaders/module-tree.ts";
import { selfTimeMs } from "../module-loaders/self-time.ts";

const moduleCount = 120;
const rounds = 7;
const cpuSlowdown = 4;

export const measurement: Measurement = {
  title: `A page of ${moduleCount} modules, by loader`,
  notes:
    `Main thread: the loader's own time, without the modules' code; median of ${rounds} visits, CPU ${cpuSlowdown} times slower.\n` +
    "Each loader knows the dependencies beforehand. Bytes are those of all files, page included, with gzip.",

  async run({ marketplace, browser }) {
    const tree = moduleTree(moduleCount);
    const pages = new Map<Loader, string>();
    // The loaders share one store of files, so each has to keep to paths of its own.
    for (const loader of loaders) pages.set(loader, await loader.page(tree, marketplace.content.added));

    const visit = async (loader: Loader) => {
      const page = await browser.newPage();
      const url = `http://www.vendaro.com/${loader.name}`;
      const document = pages.get(loader)!;
      let requests = 0;
      // Starts with the page itself, which the response handler below leaves out.
      let bytes = gzipSync(document).length;
      page.on("response", (response) => {
        // Also skips the icon, whose `data:` address costs no request.
        if (!response.url().startsWith("http:") || response.url() === url) return;
        requests++;
        // Needs the header on each file: without it the sum becomes NaN.
        bytes += Number(response.headers()["content-length"]);
      });
      const session = await page.context().newCDPSession(page);
      // Only the page itself is served from here; an interception of Playwright's would slow down every file.
      session.on("Fetch.requestPaused", ({ requestId }) =>
        session.send("Fetch.fulfillRequest", {
          requestId,
          responseCode: 200,
          responseHeaders: [{ name: "content-type", value: "text/html" }],
          body: Buffer.from(document).toString("base64"),
        }),
      );
      // The pattern is the page's exact URL, so requests for other files are not paused. It must
      // be in place before the navigation.
      await session.send("Fetch.enable", { patterns: [{ urlPattern: url }] });
      await session.send("Emulation.setCPUThrottlingRate", { rate: cpuSlowdown });
      // The navigation happens inside the action, so the profile includes the loader's start.
      const timeMs = await selfTimeMs(session, loader.scripts, async () => {
        await page.goto(url);
        // A truthy check is enough, since each module adds its dependencies' values to 1 and the
        // total can't be 0.
        await page.waitForFunction("window.total");
      });
      await page.close();
      return { requests, bytes, timeMs };
    };

    const visits = new Map(loaders.map((loader) => [loader, [] as Awaited<ReturnType<typeof visit>>[]]));
    // In turns, so that a busy moment of this machine hits all of them.
    for (let round = 0; round < rounds; round++) {
      for (const loader of loaders) visits.get(loader)!.push(await visit(loader));
    }
    return loaders.map((loader) => {
      const results = visits.get(loader) ?? [];
      return {
        loader: loader.name,
        requests: median(results.map(({ requests }) => requests)),
        "KB compressed": (median(results.map(({ bytes }) => bytes)) / 1024).toFixed(1),
        "main thread ms": median(results.map(({ timeMs }) => timeMs)).toFixed(1),
      };
    });
  },
};
