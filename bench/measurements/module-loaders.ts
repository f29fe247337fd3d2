import { gzipSync } from "node:zlib";
import type { Measurement } from "../measurement.ts";
import { type Loader, loaders } from "../module-loaders/loaders.ts";
import { moduleTree } from "../module-loaders/module-tree.ts";
import { ownTime } from "../module-loaders/own-time.ts";

const count = 120;
const rounds = 7;
/** How many times slower than this machine's the processor of the simulated phone is. */
const slower = 4;

export const measurement: Measurement = {
  title: `A page of ${count} modules, by loader`,
  notes:
    `Main thread: the loader's own time, without the modules' code; median of ${rounds} visits, processor ${slower} times slower.\n` +
    "Each loader knows the dependencies beforehand. Bytes are those of all files, page included, with gzip.",

  async run({ marketplace, browser }) {
    const tree = moduleTree(count);
    const pages = new Map<Loader, string>();
    for (const loader of loaders) pages.set(loader, await loader.page(tree, marketplace.content.added));

    const visit = async (loader: Loader) => {
      const page = await browser.newPage();
      const address = `http://www.vendaro.com/${loader.name}`;
      const document = pages.get(loader)!;
      let requests = 0;
      let bytes = gzipSync(document).length;
      page.on("response", (response) => {
        if (!response.url().startsWith("http:") || response.url() === address) return;
        requests++;
        bytes += Number(response.headers()["content-length"]);
      });
      const session = await page.context().newCDPSession(page);
      // Only the page itself is given from here; an interception of Playwright's would slow down every file.
      session.on("Fetch.requestPaused", ({ requestId }) =>
        session.send("Fetch.fulfillRequest", {
          requestId,
          responseCode: 200,
          responseHeaders: [{ name: "content-type", value: "text/html" }],
          body: Buffer.from(document).toString("base64"),
        }),
      );
      await session.send("Fetch.enable", { patterns: [{ urlPattern: address }] });
      await session.send("Emulation.setCPUThrottlingRate", { rate: slower });
      const time = await ownTime(session, loader.scripts, async () => {
        await page.goto(address);
        await page.waitForFunction("window.total");
      });
      await page.close();
      return { requests, bytes, time };
    };

    const visits = new Map(loaders.map((loader) => [loader, [] as Awaited<ReturnType<typeof visit>>[]]));
    // In turns, so that a busy moment of this machine is no loader's alone.
    for (let round = 0; round < rounds; round++) {
      for (const loader of loaders) visits.get(loader)!.push(await visit(loader));
    }
    return loaders.map((loader) => {
      const own = visits.get(loader)!;
      const times = own.map(({ time }) => time).sort((a, b) => a - b);
      return {
        loader: loader.name,
        requests: own[0]!.requests,
        "KB compressed": (own[0]!.bytes / 1024).toFixed(1),
        "main thread ms": times[Math.floor(rounds / 2)]!.toFixed(1),
      };
    });
  },
};
