import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startAutoplay } from "./autoplay";

const intervalMs = 5000;

beforeEach(() => vi.useFakeTimers());

afterEach(() => {
  vi.useRealTimers();
  document.body.innerHTML = "";
});

function start(options?: Parameters<typeof startAutoplay>[3]) {
  document.body.innerHTML = '<div role="group"><p></p><button></button></div>';
  const slides = document.querySelector("p")!;
  const startTime = Date.now();
  const moves: number[] = [];
  const autoplay = startAutoplay(slides, intervalMs, () => moves.push(Date.now() - startTime), options);
  const mouse = (...types: string[]) => {
    for (const type of types) slides.dispatchEvent(new Event(`pointer${type}`));
  };
  return { ...autoplay, moves, mouse, button: document.querySelector("button")! };
}

const key = (name: string) => new KeyboardEvent("keyup", { key: name, bubbles: true });

function setHidden(hidden: boolean) {
  Object.defineProperty(document, "hidden", { value: hidden, configurable: true });
  document.dispatchEvent(new Event("visibilitychange"));
}

type Slides = ReturnType<typeof start>;

test.each<
  [string, atMs: number, begin: (slides: Slides) => void, end: (slides: Slides) => void, moves: number[]]
>([
  [
    "that crosses",
    2000,
    ({ mouse }) => mouse("enter", "move"),
    ({ mouse }) => mouse("leave"),
    [5000, 10_000],
  ],
  ["that rests", 2000, ({ mouse }) => mouse("enter", "move"), () => {}, [5000, 10_000]],
  ["that is aiming", 4900, ({ mouse }) => mouse("enter", "move"), () => {}, [10_000]],
])("the interval runs on under a mouse %s", (_, atMs, begin, end, moves) => {
  const slides = start();
  vi.advanceTimersByTime(atMs);
  begin(slides);
  vi.advanceTimersByTime(90);
  end(slides);
  vi.advanceTimersByTime(10_000 - atMs - 90);
  expect(slides.moves).toEqual(moves);
  slides.stop();
});

test.each<[string, begin: (slides: Slides) => void, end: (slides: Slides) => void]>([
  [
    "for the keyboard on its buttons",
    ({ button }) => button.dispatchEvent(key("Tab")),
    ({ button }) => {
      button.dispatchEvent(new Event("focusout", { bubbles: true }));
      button.dispatchEvent(key("Shift"));
    },
  ],
  ["in a hidden tab", () => setHidden(true), () => setHidden(false)],
])("moves are left out %s", (_, begin, end) => {
  const slides = start();
  begin(slides);
  vi.advanceTimersByTime(12_000);
  end(slides);
  vi.advanceTimersByTime(3000);
  expect(slides.moves).toEqual([15_000]);
  slides.stop();
});

test("with the option, a mouse stops the interval, which starts anew when it leaves", () => {
  const { moves, mouse, stop } = start({ pausesUnderMouse: true });
  vi.advanceTimersByTime(2000);
  mouse("enter");
  vi.advanceTimersByTime(20_000);
  mouse("leave");
  vi.advanceTimersByTime(intervalMs);
  expect(moves).toEqual([27_000]);
  stop();
  mouse("enter", "leave");
  vi.advanceTimersByTime(20_000);
  expect(moves).toHaveLength(1);
});
