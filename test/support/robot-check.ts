import type { Locator } from "playwright";
import { touchDrag } from "./page-actions.ts";
import type { Steps } from "./webkit-page.ts";

/** The verification page inside the gateway client's overlay. */
export const robotCheckOverlay = <Frame>(page: { frameLocator(css: string): Frame }) =>
  page.frameLocator(".J_MIDDLEWARE_FRAME_WIDGET iframe");

/** Drags a captcha's handle over a share of its track, by finger or by mouse. Few `steps` give a robot away. */
export async function dragSlider(check: Steps, { share = 1, steps = 10 } = {}) {
  const handle = check.getByRole("slider");
  const [travelPx, hasTouch] = await handle.evaluate(
    (element: HTMLElement) =>
      [element.parentElement!.clientWidth - element.offsetWidth, navigator.maxTouchPoints > 0] as const,
  );
  const distancePx = travelPx * share;
  // Only Chromium's pages have it here, and those are Playwright's.
  if (hasTouch) return touchDrag(handle as Locator, { x: distancePx, steps });

  await handle.hover();
  const { x, y, width, height } = (await handle.boundingBox())!;
  const { mouse } = handle.page();
  await mouse.down();
  await mouse.move(x + width / 2 + distancePx, y + height / 2, { steps });
  await mouse.up();
}

/**
 * Passes the slider as a visitor would: `passRobotCheck(page)` where the edge has served it in place of a page,
 * `passRobotCheck(robotCheckOverlay(page))` where the gateway has asked. Returns once the check is gone.
 */
export async function passRobotCheck(check: Steps) {
  await dragSlider(check);
  await check.getByRole("slider").waitFor({ state: "hidden" });
}
