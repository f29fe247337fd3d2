/*
 * Drives returnToPlace through simulated scrolling and page events, then checks what it stores and
 * where the page ends up. The tests need real layout and scrolling, since places are measured from
 * element boxes.
 */
import { afterEach, expect, test } from "vitest";
import { returnToPlace } from "./visitor-place";

afterEach(() => {
  document.body.innerHTML = "";
  // returnToPlace sets this to "manual" for the whole document, so it would carry over to the next
  // test.
  history.scrollRestoration = "auto";
});

const frame = () => new Promise(requestAnimationFrame);
const drawFloors = (heightPx: number) => {
  for (const { style } of document.querySelectorAll<HTMLElement>("main > div"))
    style.height = `${heightPx}px`;
};

test("the place is stored as soon as the page is being left: a busy one may hear no more than that", () => {
  sessionStorage.clear();
  document.body.innerHTML = `<main style="position: absolute; inset: 0"><div id="floor"></div></main>`;
  drawFloors(3000);
  returnToPlace({ floors: "main > div" });
  scrollTo(0, 500);
  window.dispatchEvent(new Event("beforeunload"));
  expect(Object.values(sessionStorage)).toEqual(['{"moduleId":"floor","topPx":-500}']);
});

// Left at 2000 with floors of 1000 px, the place is the third floor with its top at 0. At 2000 px
// a floor, that top lies at 4000. A page already at 2100 is left alone.
test.each([
  ["shows its start", () => scrollTo(0, 0), 2000],
  ["shows its start, on a phone turned since", () => [drawFloors(2000), scrollTo(0, 0)], 4000],
  ["knows the place, on a phone turned since", () => scrollTo(0, 2100), 2100],
])("visitors find their place on a page that a browser has kept which %s", async (_, bringBack, placePx) => {
  document.body.innerHTML = `<main style="position: absolute; inset: 0">${"<div></div>".repeat(4)}</main>`;
  document.querySelectorAll("main > div").forEach((floor, index) => {
    floor.id = `floor${index}`;
  });
  drawFloors(1000);
  returnToPlace({ floors: "main > div" });
  scrollTo(0, 2000);
  window.dispatchEvent(new PageTransitionEvent("pagehide", { persisted: true }));
  bringBack();
  window.dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
  expect(scrollY).toBe(placePx);

  // They may scroll on at once.
  scrollBy(0, 50);
  // The place is sought again two frames after `pageshow`; waiting for four shows that this
  // doesn't undo the visitor's own scrolling.
  for (let frames = 0; frames < 4; frames++) await frame();
  expect(scrollY).toBe(placePx + 50);
});
