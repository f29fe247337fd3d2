import type { Locator, Page } from "playwright";
import { expect, test } from "vitest";
import { eventually, openMarketplace, robotCheckOverlay } from "../../support/index.ts";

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
  marketplace.faults.set("/h5/gatx.common.gettimestamp", { refusal });
  await page.getByRole("button", { name: "买" }).focus();
  await page.keyboard.press("Enter");
  return page;
}

const isInView = async (page: Page, target: Locator) => {
  await target.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await target.boundingBox())!;
  const room = page.viewportSize()!;
  // A scroll position can be a fraction of a pixel off.
  return x >= 0 && y >= 0 && x + width <= room.width + 1 && y + height <= room.height + 1;
};

test.each([
  ["gatx", "android", "robotCheck"],
  ["gatx-newer", "desktop", "robotCheck"],
  ["gatx-signer", "android", "robotCheck"],
  ["gatx-signer", "desktop", "robotCheck"],
  ["gatx", "desktop", "sessionExpired"],
] as const)(
  "%s on %s, %s: everything is in reach at every size, by keyboard too",
  async (script, device, refusal) => {
    const page = await openStopped(script, device, refusal);
    const frame = robotCheckOverlay(page);
    const target =
      refusal === "robotCheck" ? frame.getByRole("slider") : frame.getByRole("button", { name: "登录" });
    const dialog = page.getByRole("dialog");
    const close = dialog.getByRole("button", { name: "关闭" });
    await target.waitFor();
    for (const size of [
      upright,
      sideways,
      upright,
      { width: 1280, height: 400 },
      { width: 300, height: 250 },
    ]) {
      await page.setViewportSize(size);
      await eventually(async () => [await isInView(page, target), await isInView(page, close)]).toEqual([
        true,
        true,
      ]);
    }

    const name = refusal === "robotCheck" ? "安全验证" : "您需要登录才能继续访问";
    expect([await dialog.getAttribute("aria-label"), await frame.owner().getAttribute("title")]).toEqual([
      name,
      name,
    ]);
    const focused = () => page.evaluate(() => document.activeElement?.textContent);
    await page.keyboard.press("Tab");
    expect(await close.evaluate((button) => button === document.activeElement)).toBe(true);
    await page.keyboard.press("Escape");
    await dialog.waitFor({ state: "detached" });
    expect(await focused()).toBe("买");
    await eventually(() => page.evaluate("window.outcome")).toContain("::请");
  },
);
