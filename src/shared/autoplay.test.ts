import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startAutoplay } from "./autoplay";

beforeEach(() => vi.useFakeTimers());

afterEach(() => {
  vi.useRealTimers();
  document.body.innerHTML = "";
});

const key = (type: string, name: string) => new KeyboardEvent(type, { key: name, bubbles: true });

function setHidden(hidden: boolean) {
  Object.defineProperty(document, "hidden", { value: hidden, configurable: true });
  document.dispatchEvent(new Event("visibilitychange"));
}

type Act = (slides: Element, button: Element) => void;

test.each<[string, pause: Act, goOn: Act]>([
  [
    "under a pointer",
    (slides) => slides.dispatchEvent(new Event("pointerenter")),
    (slides) => slides.dispatchEvent(new Event("pointerleave")),
  ],
  [
    "for the keyboard on its buttons",
    (_, button) => button.dispatchEvent(key("keyup", "Tab")),
    (_, button) => button.dispatchEvent(new Event("focusout", { bubbles: true })),
  ],
  ["in a hidden tab", () => setHidden(true), () => setHidden(false)],
])("nothing moves %s, and then a whole interval passes", (_, pause, goOn) => {
  document.body.innerHTML = '<div role="group"><p></p><button></button></div>';
  const [slides, button] = [document.querySelector("p")!, document.querySelector("button")!];
  const advance = vi.fn();
  const { stop } = startAutoplay(slides, 3000, advance);
  vi.advanceTimersByTime(2900);
  button.dispatchEvent(key("keyup", "Shift"));
  pause(slides, button);
  vi.advanceTimersByTime(60_000);
  expect(advance).not.toHaveBeenCalled();
  goOn(slides, button);
  vi.advanceTimersByTime(2999);
  expect(advance).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(advance).toHaveBeenCalledOnce();
  stop();
  pause(slides, button);
  goOn(slides, button);
  vi.advanceTimersByTime(9000);
  expect(advance).toHaveBeenCalledOnce();
});
