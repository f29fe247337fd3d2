import type { Locator, Page } from "playwright";
import type { StepPage } from "./webkit-page.ts";

/** Sends the page to the background, or brings it back. Nothing hides a headless page, so this pretends. */
export function setHidden(page: Pick<StepPage, "evaluate">, isHidden = true) {
  return page.evaluate((hidden) => {
    Object.defineProperties(document, {
      hidden: { value: hidden, configurable: true },
      visibilityState: { value: hidden ? "hidden" : "visible", configurable: true },
    });
    document.dispatchEvent(new Event("visibilitychange", { bubbles: true }));
  }, isHidden);
}

/**
 * What lies where something has just closed gets two taps: one at once, and one after the time of a double tap. Returns
 * how many the page has heard of after each. Its clock has to stand.
 */
export async function tapBelow(page: Page, x: number, y: number) {
  await page.evaluate("heard = 0; document.addEventListener('click', () => heard++)");
  const heard: unknown[] = [];
  for (const waitMs of [0, 300]) {
    await page.clock.runFor(waitMs);
    await page.mouse.click(x, y);
    heard.push(await page.evaluate("heard"));
  }
  return heard;
}

interface Drag {
  /** How far the finger moves, in CSS pixels. */
  x?: number;
  y?: number;
  /** Where it comes down, from the element's top left corner. Default: the centre. */
  from?: { x: number; y: number };
  steps?: number;
  /** Runs at the end of the move, while the finger is still down. */
  beforeRelease?: () => unknown;
}

/** Drags a finger through the browser's own input: events are trusted, and the page scrolls unless it objects. */
export async function touchDrag(target: Locator, { x = 0, y = 0, from, steps = 10, beforeRelease }: Drag) {
  await target.scrollIntoViewIfNeeded();
  const box = await target.boundingBox();
  if (!box) throw new Error(`${target} is not visible`);
  const startX = box.x + (from?.x ?? box.width / 2);
  const startY = box.y + (from?.y ?? box.height / 2);
  const page = target.page();
  const session = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove", progress: number) =>
    session.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: [{ x: startX + x * progress, y: startY + y * progress }],
      // The finger has rested before it is lifted. Else the page scrolls on, and a tap would only stop that.
      timestamp: Date.now() / 1000 - 1,
    });

  await touch("touchStart", 0);
  for (let step = 1; step <= steps; step++) await touch("touchMove", step / steps);
  await beforeRelease?.();
  await session.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
  await session.detach();
}
