/*
 * Scrolls a real page and compares the names of the window events that each step fires. Heights
 * and positions are in screens, so a page of 5 ends at position 4.
 */
import { expect, test } from "vitest";
import { fireListScrollEvents } from "./list-scroll-events";

test("the page's modules get scroll events, and one end event for each height of the page", async () => {
  const events: string[] = [];
  for (const name of ["onListScroll", "onListEndReached"] as const) {
    window.addEventListener(name, (event) => {
      const { y } = event.detail.nativeEvent.contentOffset;
      events.push(`${name} ${y}`);
    });
  }
  const page = document.body.appendChild(document.createElement("div"));
  const setHeight = (screens: number) => {
    page.style.height = `${screens * 100}vh`;
  };
  const scrollTo = async (screens: number) => {
    window.scrollTo(0, screens * innerHeight);
    // Registered after the listener under test, so by the time this resolves its events are
    // recorded.
    await new Promise((resolve) => document.addEventListener("scroll", resolve, { once: true }));
    return events.splice(0).map((entry) => entry.split(" ")[0]);
  };
  setHeight(5);
  fireListScrollEvents();
  expect(await scrollTo(1)).toEqual(["onListScroll"]);
  expect(await scrollTo(4)).toEqual(["onListScroll", "onListEndReached"]);
  // Still near the end, but scrolling up; the return to 4 finds the height already reported.
  expect(await scrollTo(3.95)).toEqual(["onListScroll"]);
  expect(await scrollTo(4)).toEqual(["onListScroll"]);
  setHeight(8);
  expect(await scrollTo(7)).toEqual(["onListScroll", "onListEndReached"]);
  page.remove();
});
