import { expect, test } from "vitest";
import { script } from "../../devserver/server/api.ts";
import { eventually, openMarketplace, setHidden, touchDrag } from "./index.ts";

const { marketplace, openBarePage, waitForRecords } = openMarketplace();

test("an HTTPS page registers a service worker, which then serves its requests", async () => {
  const worker = `
    onactivate = (event) => event.waitUntil(clients.claim());
    onfetch = (event) => event.respondWith(new Response("from the worker"));`;
  marketplace.addRoute({ host: "m.tradelyn.com", path: "/worker.js", handle: () => script(worker) });
  const page = await openBarePage({ url: "https://m.tradelyn.com/" });
  await page.evaluate("navigator.serviceWorker.register('/worker.js')");
  await page.waitForFunction("navigator.serviceWorker.controller");
  expect(await page.evaluate("fetch('/x').then((response) => response.text())")).toBe("from the worker");
});

test.each([undefined, "paused"] as const)(
  "a bare page has its modules when it is handed over (clock: %s)",
  async (clock) => {
    const id = "@orvq/pcom-cookie/index";
    const page = await openBarePage({ modules: [id], clock });
    expect(await page.evaluate(`typeof modules["${id}"]`)).toBe("object");
    expect(page.errors).toEqual([]);
  },
);

test("a paused clock moves only when it is told to", async () => {
  const page = await openBarePage({ clock: "paused" });
  expect(await page.evaluate("Date.now()")).toBe(1000);
  await page.clock.runFor(250);
  expect(await page.evaluate("Date.now()")).toBe(1250);
});

test("in the app, bridge calls of several services are handled, and hiding the page reaches it", async () => {
  const page = await openBarePage({
    app: "app",
    before: "document.addEventListener('BZQ.Event.APP.Background', () => { wasHidden = document.hidden })",
  });
  const call = (name: string, params: object) =>
    page.evaluate(`new Promise((done) => Breezel.call2("${name}", ${JSON.stringify(params)}, done, done))`);
  expect(await call("GatxBZQPlugin.send", { api: "gatx.common.getTimestamp" })).toHaveProperty("data.t");
  expect(await call("Unknown.call", {})).toMatchObject({ ret: ["HY_NO_HANDLER"] });
  await call("BZQPerformance.onStage", { stage: 1 });
  expect(await waitForRecords({ path: /onStage$/ })).toMatchObject([{ entries: [{ stage: 1 }] }]);
  await setHidden(page);
  expect(await page.evaluate("wasHidden")).toBe(true);
});

test.each(["phone", "android"] as const)("a touch drag is trusted and scrolls (%s)", async (device) => {
  const page = await openBarePage({
    device,
    before: "addEventListener('touchend', (event) => { isTrusted = event.isTrusted })",
    body: '<div style="overflow:auto"><p style="width:2000px;height:200px"></div>',
  });
  await touchDrag(page.locator("div"), { x: -150 });
  await eventually(() => page.locator("div").evaluate((strip) => strip.scrollLeft)).toBeGreaterThan(100);
  await eventually(() => page.evaluate("window.isTrusted")).toBe(true);
});

test("a tap may follow a touch drag at once", async () => {
  const page = await openBarePage({
    device: "android",
    body: '<div style="overflow:auto" onclick="isClicked = true"><p style="width:2000px;height:200px"></div>',
  });
  await touchDrag(page.locator("div"), { x: -150 });
  await page.locator("div").tap();
  await eventually(() => page.evaluate("window.isClicked")).toBe(true);
});
