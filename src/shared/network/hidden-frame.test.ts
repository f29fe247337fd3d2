import { afterEach, expect, test, vi } from "vitest";
import { addHiddenFrame } from "./hidden-frame";

afterEach(() => {
  vi.useRealTimers();
  Reflect.deleteProperty(document, "readyState");
});

test.each([
  ["comes back", false],
  ["stays away if it was removed meanwhile", true],
])("a frame that makes way for the page's load event %s", (_, isRemoved) => {
  vi.useFakeTimers();
  Object.defineProperty(document, "readyState", { value: "interactive", configurable: true });
  const frame = document.createElement("iframe");
  addHiddenFrame(frame);
  vi.advanceTimersByTime(5000);
  expect(frame.isConnected).toBe(false);
  if (isRemoved) frame.remove();
  window.dispatchEvent(new Event("load"));
  expect(frame.isConnected).toBe(!isRemoved);
  frame.remove();
});
