/*
 * Opens shop pages as a phone and checks when they offer a banner and an automatic try at the app,
 * and how overlay, history and links behave. The banner tests go through `offers`, which waits for
 * the loader's decision and then counts elements, and through `offersLater`, which ages the stored
 * times before looking again. What a visitor closed or what failed lives in `localStorage`, so the
 * steps of one test build on each other and can't be reordered.
 */
import { expect, test } from "vitest";
import { eventually, openMarketplace, setHidden, type TestPage } from "../../support/index.ts";
import { appLinks } from "./support.ts";

const { marketplace, newPage, openPage, openBarePage } = openMarketplace();

const home = "https://m.vendaro.com/index.htm";
/**
 * With a paused clock, the page's timers and dates move only when a test moves them, so hours pass
 * at once and time-outs are exact.
 */
const phone = { device: "android", clock: "paused" } as const;
const hourMs = 3_600_000;

/** What a page view offers. The loader's own script says when it has decided. */
async function offers(page: TestPage) {
  // The counts are read once, without retrying. Read before the decorator exists, they could be
  // zero merely because the loader hadn't run.
  await eventually(() => page.evaluate("!!window.smbInvokeControlDecorator")).toBe(true);
  return { banner: await page.locator(".sb-banner").count(), tries: await page.locator("iframe").count() };
}

async function offersLater(page: TestPage, laterMs: number) {
  // The clock moves before the reload, so the new view compares its stored times with the later
  // hour.
  await page.clock.fastForward(laterMs);
  await page.reload();
  return offers(page);
}

test("a closed banner stays away for three hours, a failed automatic try for one", async () => {
  const page = await openPage(home, phone);
  expect(await offers(page)).toEqual({ banner: 1, tries: 1 });
  await page.getByLabel("关闭").click();
  // Times add up from the closing: at 10 s both are held back, at 1 h 10 s the try is allowed
  // again, and at 3 h 30 s the banner is too.
  expect(await offersLater(page, 10_000)).toEqual({ banner: 0, tries: 0 });
  expect(await offersLater(page, hourMs)).toEqual({ banner: 0, tries: 1 });
  // Hiding the page makes this try count as a success. No new failure is stored, so another try is
  // offered just 20 seconds later.
  await setHidden(page);
  expect(await offersLater(page, 20_000)).toEqual({ banner: 0, tries: 1 });
  expect(await offersLater(page, 2 * hourMs)).toEqual({ banner: 1, tries: 1 });

  // 1e15 ms lies thousands of years ahead. The age of such a time is negative, so a bare "younger
  // than three hours" would hold banner and try back for good.
  const inTheFuture = { closeCount: 1, closeTimestamp: 1e15, failCount: 1, failTimestamp: 1e15 };
  await page.evaluate((stored) => localStorage.setItem("sb_config", JSON.stringify(stored)), inTheFuture);
  expect(await offersLater(page, 1000)).toEqual({ banner: 1, tries: 1 });
  expect(page.errors).toEqual([]);
});

test("without storage everything is allowed", async () => {
  const page = await newPage(phone);
  // An init script runs before the page's own code in each new document, so the getter throws
  // after the reload in `offersLater` too.
  await page.addInitScript(
    `Object.defineProperty(window, "localStorage", { get() { throw new Error("no") } })`,
  );
  await page.goto(home);
  await page.getByLabel("关闭").click();
  // The closing can't be remembered, so ten seconds later both are offered, where the test above
  // got none.
  expect(await offersLater(page, 10_000)).toEqual({ banner: 1, tries: 1 });
});

test("the floating logo calls the app with the query and the bucket, and then offers the download", async () => {
  const page = await openPage(`${home}?banner=logo`, phone);
  expect(await offers(page)).toEqual({ banner: 0, tries: 1 });
  await page.evaluate('bucket = "B"');
  await page.getByText("打开App").click();
  await page.getByText("正在打开手机Vendaro...").waitFor();
  // Link 0 belongs to the automatic try, link 1 to the tap. Until the second exists, `home` stands
  // in: it has no `h5Url`, so the poll gets null and goes on instead of throwing.
  await eventually(() => new URL(appLinks(page)[1] ?? home).searchParams.get("h5Url")).toBe(
    `${home}?banner=logo&_bucket_=B`,
  );
  await page.clock.runFor(3000);
  await eventually(() => marketplace.records.find({ path: "/vndqsmb-h5.click-callup.click" })).toMatchObject([
    { entries: [{ uiKey: "logo", bucket: "B" }] },
  ]);
  await page.getByText("下载手机Vendaro").click();
  await page.waitForURL("https://app.vendaro.com/download");
});

test("while the loader hasn't come, a tab says so; a call-up fails once, and not after a success", async () => {
  const id = "@orvq/pcom-smartbanner/index";
  const release = marketplace.faults.hold("smartbanner-loader");
  const page = await openBarePage({ ...phone, modules: [id] });
  await page.evaluate(`({ initSmartbanner, callupVendaro } = modules["${id}"]); seen = [];
    callUp = () => callupVendaro({ successCallback: () => seen.push("ok"), failCallback: () => seen.push("fail") });
    initSmartbanner({ pageCode: "other" })`);
  // The loader is still held here, so the call can only be turned down, with a toast that is gone
  // 1.5 seconds later.
  expect(await page.evaluate("callUp()")).toBe(false);
  expect(await page.getByText("该功能暂未开放，敬请期待...").isVisible()).toBe(true);
  await page.clock.runFor(1500);
  expect(await page.locator("#J_toast_container").isVisible()).toBe(false);

  release();
  await offers(page);
  await page.evaluate("callUp()");
  await page.clock.runFor(4000);
  await page.evaluate("callUp()");
  await setHidden(page);
  await page.clock.runFor(4000);
  // Three calls give three entries: one without the loader, one that runs out with the page in
  // view, one that is hidden in time. The last 4 seconds would reveal a failure reported after the
  // success.
  expect(await page.evaluate("seen")).toEqual(["fail", "fail", "ok"]);
  await page.getByText("逛逛别的").click();
  expect(await page.locator("#J_callup_container").isVisible()).toBe(false);
});

test("the overlay takes the focus; Escape and Back close it, and leave nothing for Back to do", async () => {
  // This earlier page gives Back somewhere to go, which the end of the test relies on.
  const page = await openPage("https://m.lumeria.com/", { device: "android" });
  await page.goto(home);
  await offers(page);
  const tab = page.getByText("我的", { exact: true });
  const overlay = page.getByRole("dialog", { name: "此功能需要访问客户端才能使用" });
  const isHeld = () => overlay.evaluate((dialog) => dialog.contains(document.activeElement));
  const covers = () => page.evaluate("history.state?.covers");
  for (const leave of [() => page.keyboard.press("Escape"), () => page.goBack()]) {
    await tab.press("Enter");
    expect(await isHeld()).toBe(true);
    // Leaving before the overlay has its history entry would make Back leave the page itself.
    await eventually(covers).toBe(1);
    await leave();
    await eventually(() => overlay.isVisible()).toBe(false);
    expect(await tab.evaluate((element) => element.contains(document.activeElement))).toBe(true);
    // After Escape the entry must be taken back as well, or the next Back would seem to do
    // nothing. The second round starts from what the first one left.
    await eventually(covers).toBeUndefined();
  }
  expect(page.url()).toBe(home);

  // The reloaded page has no overlay.
  await tab.press("Enter");
  // A reload keeps `history.state`, so the mark outlives the overlay. The page must step back over
  // that entry itself, so that a single Back then reaches the earlier site.
  await eventually(covers).toBe(1);
  await page.reload();
  await eventually(covers).toBeUndefined();
  await page.goBack();
  expect(page.url()).toBe("https://m.lumeria.com/");
});

test("without the page's code, the tabs of the app lead to its download", async () => {
  marketplace.faults.set("phone-home", { response: { status: 503 } });
  const page = await openPage(home, phone);
  await page.getByText("我的", { exact: true }).click();
  await page.waitForURL(/^https:\/\/app\.vendaro\.com\/download/);
});

test("the mall's front page starts the loader by itself", async () => {
  const page = await openPage("https://m.lumeria.com/", phone);
  await page.locator(".sb-banner").waitFor();
  // Showing the banner stores nothing by itself; the key is still absent.
  expect(await page.evaluate("localStorage.sb_config")).toBeUndefined();
});

test.each([
  ["https://m.vendaro.com/index.htm", "vendaro.com", "https://s.vendaro.com/search?q="],
  ["https://m.lumeria.com/", "lumeria.com", "https://list.lumeria.com/search_product.htm?q="],
])("%s leads to its own shop's goods, search and cart", async (url, domain, searchUrl) => {
  const page = await openPage(url, { device: "iphone", waitUntil: "domcontentloaded" });
  const links = page.locator(".categories a, .themes a, .tabs a");
  const hosts = await links.evaluateAll((all) => all.map((link) => (link as HTMLAnchorElement).hostname));
  // The leading dot demands a real subdomain, and comparing the filtered list with an empty one
  // makes a failure name the foreign hosts.
  expect(hosts.filter((host) => !host.endsWith(`.${domain}`))).toEqual([]);
  const field = page.getByRole("searchbox");
  // Safari zooms in on a smaller one.
  expect(await field.evaluate((input) => getComputedStyle(input).fontSize)).toBe("16px");
  await field.fill("orange");
  await field.press("Enter");
  await page.waitForURL(`${searchUrl}orange`);
});
