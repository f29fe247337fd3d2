import { expect, onTestFinished, test, vi } from "vitest";
import { followTaps, holdSecondTap } from "./second-tap";

test("what lies below a closed cover gets no tap of a burst, but keys, and taps that come later or elsewhere", () => {
  vi.useFakeTimers();
  const heard: string[] = [];
  const below = ({ type }: Event) => heard.push(type);
  for (const type of ["mousedown", "click"]) document.addEventListener(type, below);
  onTestFinished(() => {
    for (const type of ["mousedown", "click"]) document.removeEventListener(type, below);
    vi.useRealTimers();
  });
  /** What the page hears of a tap. */
  function tap(clientX: number, detail = 1) {
    heard.length = 0;
    for (const type of ["mousedown", "click"])
      document.body.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, clientX, detail }));
    return heard.length > 0;
  }

  followTaps();
  followTaps();
  expect(tap(100)).toBe(true);
  holdSecondTap();
  for (let taps = 0; taps < 3; taps++) {
    vi.advanceTimersByTime(200);
    expect([tap(110), tap(110, 0)]).toEqual([false, true]);
  }
  vi.advanceTimersByTime(300);
  expect(tap(110)).toBe(true);
  holdSecondTap();
  expect([tap(200), tap(200)]).toEqual([true, true]);
});
