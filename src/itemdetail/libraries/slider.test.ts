/*
 * Drives a slider of three panels by its methods and by DOM events, in a document that is rebuilt
 * before each test. With fake timers, a test moves the clock on until a transition, an interval or
 * a scroll rest is over, and then reads the index, the marked trigger or the image attributes.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import Slider from "./slider";

beforeEach(() => {
  vi.useFakeTimers();
  const panels = [0, 1, 2].map(
    (index) => `<div style="flex:0 0 100%;height:50px"><img data-lazyload="data:,${index}"></div>`,
  );
  document.body.innerHTML = `<div id="s"><div class="scroller" style="display:flex">${panels.join("")}</div>
    <div class="nav"><i class="current">0</i><i>1</i><i>2</i></div></div>`;
});

afterEach(() => {
  vi.useRealTimers();
});

test("it wraps around, and its triggers lead and follow", () => {
  const slider = new Slider("#s", { bindTrigger: true });
  // From 0, previous wraps to (-1 + 3) % 3 = 2, next wraps from 3 to 0, and the click goes
  // straight to 1.
  const steps = [
    () => slider.previous(),
    () => slider.next(),
    () => document.querySelectorAll("i")[1]?.click(),
  ];
  const shown = steps.map((step) => {
    step();
    vi.advanceTimersByTime(350);
    return document.querySelector(".current")?.textContent;
  });
  expect(shown).toEqual(["2", "0", "1"]);
});

test("it advances by itself, except under a finger and off screen", () => {
  const slider = new Slider("#s", { autoSlide: true });
  const indexAfterTurn = (action: () => unknown) => {
    action();
    // Long enough for the scroll rest of 200 ms, the timeout of 3000 ms and one frame, but too
    // short for a second advance.
    vi.advanceTimersByTime(3300);
    return slider.index;
  };
  const touch = (type: string) => () => slider.scroller.dispatchEvent(new Event(type));
  const scrollTo = (top: string) => () => {
    slider.el.style.marginTop = top;
    window.dispatchEvent(new Event("scroll"));
  };
  const actions = [
    touch("touchstart"),
    touch("touchend"),
    scrollTo("9000px"),
    scrollTo("0"),
    () => slider.destroy(),
  ];
  expect(actions.map(indexAfterTurn)).toEqual([0, 1, 1, 2, 2]);
});

test("a panel's images load when it is first shown", () => {
  const waiting = () => [...document.images].map((image) => image.hasAttribute("data-lazyload"));
  const slider = new Slider("#s", { lazyLoadImg: true });
  // The attribute goes as soon as loading starts, so no image has to arrive.
  expect(waiting()).toEqual([false, true, true]);
  slider.go(2);
  vi.advanceTimersByTime(350);
  expect(waiting()).toEqual([false, true, false]);
});
