import { expect, test } from "vitest";
import { eventually, openMarketplace, requested } from "../../../support/index.ts";

const { marketplace, newPage, openPage } = openMarketplace();

const home = "https://www.coinvera.com/";
const fees = `${home}fees`;
const visitor = { device: "desktop", clock: "paused", cookies: { cna: "device" } } as const;

const received = (path: string) => marketplace.records.entries({ path });
const lines = (actionId: string) => received("/spmRecord.json").filter((line) => line.actionId === actionId);
const spms = (actionId: string) => lines(actionId).map(({ spm }) => spm);
const seedRecords = () => received("/web/bi.do").map(({ BIProfile, ref, pg }) => `${BIProfile} ${ref} ${pg}`);

test("blocks are reported as they come into view", async () => {
  // Two blocks have room, and the third one is well out of view, whatever font the page finds.
  const page = await openPage(home, { ...visitor, viewport: { width: 1280, height: 700 } });
  await eventually(() => spms("exposure").sort()).toEqual(
    [1, 2, 3, 4].map((place) => `a18.b101.c3.${place}`),
  );
  await page.clock.runFor(800);
  await eventually(() => spms("exposure").slice(4)).toEqual(["a18.b101.c2"]);
  await page.clock.runFor(800);
  await eventually(() => spms("exposure").slice(5)).toEqual(["a18.b101.c3"]);

  await page.evaluate(
    "new Promise((resolve) => { addEventListener('scroll', () => resolve()); scrollTo(0, 9999) })",
  );
  await page.clock.runFor(1200);
  await eventually(() => spms("exposure").slice(6).sort()).toEqual(["a18.b101.c4", "a18.b101.c9"]);
  expect(page.errors).toEqual([]);
});

test("the second page names the first, and sends what the first could not", async () => {
  const page = await openPage(home, visitor);
  await eventually(() => [seedRecords(), spms("pageMonitor")]).toEqual([[`page - ${home}`], ["a18.b101"]]);
  await page.evaluate('document.querySelector("[seed=see-fees]").referrerPolicy = "no-referrer"');
  marketplace.faults.set("see-fees", { silent: "hang", times: 1 });
  await page.getByRole("link", { name: "查看收费标准" }).hover();
  await page.mouse.down();
  const pressBeacons = () => requested(page, "see-fees");
  await eventually(pressBeacons).toHaveLength(1);
  await page.mouse.up();

  await eventually(() => seedRecords().slice(1)).toEqual(
    expect.arrayContaining([`clk ${home} ${home}?seed=see-fees`, `page ${home} ${fees}`]),
  );
  expect(pressBeacons()).toEqual([pressBeacons()[0], pressBeacons()[0]]);
  await eventually(() => spms("pageMonitor")).toEqual(["a18.b101", "a18.b102"]);
  const [first, second] = lines("pageMonitor");
  expect(second).toMatchObject({
    sessionId: first?.sessionId,
    referSpm: "a18.b101",
    srcSpm: "a18.b101.c2.d1",
    referPageId: first?.pageId,
    ref: `a18.b101.c2.d1|${first?.pageId}`,
  });

  await page.getByLabel("金额").click();
  await eventually(seedRecords).toContain(`clk ${fees} ${fees}?seed=calculator-amountT1`);
  await eventually(() => spms("clicked")).toContain("a18.b102.c3.d2");
  expect(page.errors).toEqual([]);
});

test("credentials in the URL stay on the page", async () => {
  const secrets = "token=SECRET1&ticket=SECRET2&st=SECRET3&code=SECRET4";
  const next = encodeURIComponent(`${home}?id=6&${secrets}`);
  const handedOn = ["chInfo", "srcSpm", "dtRelayMonitor"].map((name) => `${name}=${next}`).join("&");
  const url = `${home}?id=5&next=${next}&${handedOn}&${secrets}#access_token=SECRET5`;
  const page = await openPage(url, visitor);
  await page.evaluate(`Tracker.config({ hash_filter_off: true });
    VoduPathlo.call("click", "c1.d1", { link: location.href, token: "SECRET6", code: "FAIL_BIZ" });
    for (const rid of [1, 2]) VoduPathlo.remoteLog({ actionId: "mergeExpose", spmId: "c1", param4: { rid, link: location.href } })`);
  await page.clock.runFor(700);
  await eventually(() => spms("mergeExpose")).toHaveLength(1);
  await page.getByRole("link", { name: "查看收费标准" }).click();
  await eventually(() => spms("clicked")).toHaveLength(2);
  await eventually(() => seedRecords().join()).toContain(fees);
  const all = JSON.stringify([marketplace.records.all, await page.evaluate("name")]);
  const decoded = [1, 2, 3, 4].reduce((text) => text.replace(/%[2-7][\dA-F]/gi, decodeURIComponent), all);
  expect(decoded).not.toContain("SECRET");
  for (const kept of ["id=5", "id=6", "code=FAIL_BIZ"]) expect(decoded).toContain(kept);
});

test("a page that is left untouched, by the back button, is named by both its id and its position", async () => {
  const page = await openPage(home, visitor);
  await eventually(() => spms("pageMonitor")).toHaveLength(1);
  await page.getByRole("link", { name: "查看收费标准" }).click();
  await eventually(() => spms("pageMonitor")).toHaveLength(2);
  await page.goBack();
  await eventually(() => spms("pageMonitor")).toHaveLength(3);
  const [, second, third] = lines("pageMonitor");
  expect(third).toMatchObject({ referSpm: "a18.b102", referPageId: second?.pageId });
});

test("a page that the browser only prepares is no page view until the visitor opens it", async () => {
  const page = await newPage(visitor);
  await page.addInitScript(
    'Object.defineProperty(document, "prerendering", { value: true, writable: true })',
  );
  await page.goto(home);
  await page.clock.runFor(5000);
  await page.evaluate('new Image().src = "https://log.orvqlog.com/end"');
  await eventually(() => marketplace.records.all.map(({ path }) => path)).toEqual(["/end"]);
  await page.evaluate(
    'document.prerendering = false; document.dispatchEvent(new Event("prerenderingchange"))',
  );
  await eventually(() => [seedRecords().length, spms("pageMonitor").length]).toEqual([1, 1]);
});

test("collectors that hang don't keep a page loading", async () => {
  for (const host of ["bi.coinvera.com", "collect.coinvera.com"])
    marketplace.faults.set(host, { silent: "hang" });
  const page = await openPage(home, { ...visitor, waitUntil: "domcontentloaded" });
  await eventually(() => page.evaluate("document.readyState")).toBe("complete");
});

test.each(["bi.coinvera.com", "collect.coinvera.com", "seed-logger", "vodupathlo"])(
  "the fee calculator works while %s is broken",
  async (where) => {
    marketplace.faults.set(where, { response: { status: 500 } });
    const page = await openPage(fees, visitor);
    await page.getByLabel("金额").fill("2345.6");
    expect(await page.getByRole("status").textContent()).toBe("服务费 ¥2.35，2 小时内到账");
    expect(page.errors).toEqual([]);
  },
);

test.each([true, false])(
  "after Back, the fee is that of the fields as the browser has filled them; a script hangs: %s",
  async (hasHangingScript) => {
    const page = await openPage(fees, { device: "desktop" });
    await page.getByLabel("服务").selectOption("跨境汇款");
    await page.getByLabel("金额").fill("50000");
    await page.getByRole("link", { name: "首页" }).click();
    await page.waitForURL(home);
    if (hasHangingScript) await page.route(/vodupathlo/, () => {});
    await page.goBack({ waitUntil: "commit" });
    await eventually(() => page.getByRole("status").textContent()).toBe("服务费 ¥400.00，1–3 个工作日到账");
  },
);

test("signing in and out leads back to the page, which has room for a long name on a phone", async () => {
  const name = "暖冬的午后阳光杂货铺";
  const page = await openPage(fees, { device: "android" });
  await page.getByRole("link", { name: "登录" }).click();
  await page.getByLabel("账号").fill(name);
  await page.getByRole("button", { name: "登录" }).click();
  await page.waitForURL(fees);
  await page.locator("#member", { hasText: name }).waitFor();
  expect(await page.evaluate("document.documentElement.scrollWidth <= screen.width")).toBe(true);
  expect(await page.getByRole("link", { name: "登录" }).isVisible()).toBe(false);
  await page.getByRole("link", { name: "退出" }).click();
  await page.waitForURL(fees);
  await page.getByRole("link", { name: "登录" }).waitFor();
  await page.setViewportSize({ width: 320, height: 568 });
  expect(await page.evaluate("document.documentElement.scrollWidth")).toBe(320);
});
