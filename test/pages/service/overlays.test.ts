/*
 * Checks the overlay that appears over a page when a robot check or an expired session stops a
 * gateway request. openStopped brings a page into that state, and the tests then resize the
 * window, use the keyboard or tap the close button. They cover what can be reached, where focus
 * goes, how the waiting call ends and which input still gets through to the page below.
 */
import type { Locator, Page } from "playwright";
import { expect, test } from "vitest";
import { eventually, openMarketplace, robotCheckOverlay, tapBelow } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();
const upright = { width: 390, height: 844 };
const sideways = { width: 844, height: 390 };

/** A page whose button calls the gateway, which stops the visitor. */
async function openStopped(
  script: string,
  device: "android" | "desktop",
  refusal: "robotCheck" | "sessionExpired",
) {
  const page = await openBarePage({
    url: "http://www.vendaro.com/bare",
    scripts: [script, "login"],
    device,
    body: `<button onclick="lib.gatx.loginRequest({ api: 'gatx.common.getTimestamp' }, (r) => outcome = r.ret[0])">买</button>`,
  });
  // Set before the key press, as that request is the one to be refused. The path has the API's
  // name in lower case.
  marketplace.faults.set("/h5/gatx.common.gettimestamp", { refusal });
  // The button is focused and pressed by key because a later test expects focus to return to it
  // when the overlay closes.
  await page.getByRole("button", { name: "买" }).focus();
  await page.keyboard.press("Enter");
  return page;
}

const isInView = async (page: Page, target: Locator) => {
  // Scrolls only if the element isn't fully visible yet, so whatever can be scrolled to counts as
  // being in reach.
  await target.evaluate((element) => element.scrollIntoView({ block: "nearest" }));
  const { x, y, width, height } = (await target.boundingBox())!;
  // On a screen 390 pixels wide, a right edge at 390.6 passes and one at 391.5 doesn't. The left
  // and top edges get no such allowance.
  const room = page.viewportSize()!;
  // A scroll position can be a fraction of a pixel off.
  return x >= 0 && y >= 0 && x + width <= room.width + 1 && y + height <= room.height + 1;
};

const overlay = (page: Page) => page.locator(".J_MIDDLEWARE_FRAME_WIDGET");
const closeButton = (page: Page) => overlay(page).getByRole("button", { name: "关闭" });

test.each([
  ["gatx", "android", "robotCheck"],
  ["gatx-newer", "android", "robotCheck"],
  ["gatx-newer", "desktop", "robotCheck"],
  ["gatx-signer", "android", "robotCheck"],
  ["gatx-signer", "desktop", "robotCheck"],
  ["gatx", "desktop", "sessionExpired"],
] as const)("%s on %s, %s: everything is in reach at every size", async (script, device, refusal) => {
  const page = await openStopped(script, device, refusal);
  const frame = robotCheckOverlay(page);
  const target =
    refusal === "robotCheck" ? frame.getByRole("slider") : frame.getByRole("button", { name: "登录" });
  await target.waitFor();
  // Upright comes twice to cover turning the phone back; the last two are a low, wide window and a
  // very small one.
  const sizes = [upright, sideways, upright, { width: 1280, height: 400 }, { width: 300, height: 250 }];
  for (const size of sizes) {
    await page.setViewportSize(size);
    // The layout may follow the resize late, hence the polling. The size is part of the compared
    // object so that a failure tells which one it was.
    await eventually(async () => ({
      size,
      target: await isInView(page, target),
      close: await isInView(page, closeButton(page)),
    })).toEqual({ size, target: true, close: true });
  }
});

test.each([
  ["robotCheck", "安全验证", "slider"],
  ["sessionExpired", "您需要登录才能继续访问", "button"],
] as const)("%s by keyboard: Escape closes it, from inside its frame too", async (refusal, name, role) => {
  const page = await openStopped("gatx", "desktop", refusal);
  const frame = robotCheckOverlay(page);
  const dialog = page.getByRole("dialog", { name });
  // Dialogs of the page may close when the key comes up.
  await page.evaluate("released = []; addEventListener('keyup', ({ key }) => released.push(key))");
  await frame.getByRole(role).waitFor();
  expect(await frame.owner().getAttribute("title")).toBe(name);
  // One Tab from where the overlay has put the focus must lead to its close button.
  await page.keyboard.press("Tab");
  expect(await closeButton(page).evaluate((button) => button === document.activeElement)).toBe(true);
  // The first round presses Escape inside the frame, the second leaves focus where the reopened
  // overlay has put it.
  for (const isInside of [true, false]) {
    if (isInside) await frame.locator("body").focus();
    // The key goes down and up in separate steps, because the dialog must go on the way down and
    // the release must then not reach the page's listener.
    await page.keyboard.down("Escape");
    await dialog.waitFor({ state: "detached" });
    await page.keyboard.up("Escape");
    expect(await page.evaluate(() => document.activeElement?.textContent)).toBe("买");
    // Closing has to end the waiting call with the refusal. Both refusals have a message starting
    // with 请, as in FAIL_SYS_SESSION_EXPIRED::请先登录.
    await eventually(() => page.evaluate("window.outcome")).toContain("::请");
    // This reopens the overlay only because focus is back on the page's button.
    await page.keyboard.press("Enter");
    await dialog.waitFor();
  }
  expect(await page.evaluate("released")).not.toContain("Escape");
  // The key has come up in the frame, before the page heard of it.
  await frame.locator("body").evaluate(() => parent.postMessage('"Escape"', "*"));
  await dialog.waitFor({ state: "detached" });
  // No release of Escape follows this time, and the page must still hear of the next key.
  await page.keyboard.press("a");
  expect(await page.evaluate("released")).toContain("a");
});

test("a double tap closes it, and touches nothing below", async () => {
  const page = await openStopped("gatx", "android", "robotCheck");
  // Measured before the click, since the button is gone afterwards and its place is where the
  // second tap goes.
  const { x, y, width, height } = (await closeButton(page).boundingBox())!;
  await page.clock.install({ time: 0 });
  // With the page's clock standing still, none of its timers can run out between the two taps,
  // however slow the test is.
  await page.clock.pauseAt(60_000);
  await closeButton(page).click();
  await overlay(page).waitFor({ state: "detached" });
  expect(await tapBelow(page, x + width / 2, y + height / 2)).toEqual([0, 1]);
});
