// What both builds of the page core do, each under its own renderer.
import { describe, expect, test } from "vitest";
import { openMarketplace } from "../../../support/index.ts";
import { beforeTimeouts, lastScreenOf, olderPages, rowsOf, type TestModule } from "./support.ts";

const site = openMarketplace();
const { waitForRecords } = site;

// A module of one row, which throws when it has no text.
const builds = [
  {
    kind: "markup",
    loggerRelease: "8.14.0",
    code: `defineModule("text", () => class extends rozadere.require("@orvq/pmod-base/pmod").default {
      render({ text }) { this.box.innerHTML = "<p class='row'>" + text.trim() + "</p>"; }
    });`,
  },
  {
    kind: "component",
    loggerRelease: "8.6.10",
    code: `defineModule("text", () => ({ data }) =>
      rozadere.require("@orvq/vyxa-components/index").h("p", { className: "row" }, data.text.trim()));`,
  },
] as const;

const row = (text: string): TestModule => [text, "text", { text }];

describe.each(builds)("$kind page", ({ kind, code, loggerRelease }) => {
  const { openOlderPage } = olderPages(site, { kind, code });

  test.each(["waits", "scrolls"])("goes on without the load event when the visitor %s", async (action) => {
    const { page } = await openOlderPage(
      { modulesPerScreen: 1, modules: [row("a"), row("b")] },
      { clock: "paused" },
    );
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["a"]);
    await page.clock.runFor(100);
    // Component pages scroll inside their list.
    if (action === "scrolls") await page.evaluate(() => document.body.dispatchEvent(new Event("scroll")));
    else await page.clock.fastForward(10_000);
    await page.clock.runFor(1200);
    await beforeTimeouts(page, () => rowsOf(page)).toEqual(["a", "b"]);
    expect(await page.evaluate(() => document.readyState)).toBe("interactive");
  });

  test("shows a notice when all its modules throw", async () => {
    const { page } = await openOlderPage({ modules: [["1", "text"]] }, { clock: "running" });
    await page.locator(".mui-mosaiko-module").waitFor({ state: "attached" });
    await page.clock.fastForward(17_000);
    await page.getByRole("alert").waitFor();
  });

  test("gets its logger beside its data, and the smart banner after its first screen", async () => {
    const { page, finishLoading } = await openOlderPage({
      flags: { __lazyloadScript: true },
      modules: [row("a")],
      document: { pageInfo: { customConfig: {} } },
    });
    await waitForRecords({ path: "/m.gif" });
    expect(page.requestedUrls.filter((url) => /tallyx|statora_wap\.js|smartbanner/.test(url))).toEqual([
      expect.stringMatching(`\\?\\?secdev/.*,orvqlog/s/${loggerRelease}/statora_wap.js$`),
    ]);

    finishLoading();
    await lastScreenOf(page);
    await page.getByText("打开 App").waitFor();
    const [timing] = await waitForRecords({ path: "/hippalon.perf.fs" });
    expect(timing!.entries[0]!.gokey).toMatch(/&zt=\d/);
    expect(page.errors).toEqual([]);
  });

  test("in the app, that logger comes with the plugin for advertisements' parameters", async () => {
    const { page } = await openOlderPage(
      { flags: { __lazyloadScript: true }, modules: [row("a")] },
      { app: "app" },
    );
    await page.locator(".row").waitFor();
    expect(await page.evaluate("[typeof tallyx.record, tallyx._statora_adlqparams]")).toEqual([
      "function",
      { status: "init" },
    ]);
  });
});
