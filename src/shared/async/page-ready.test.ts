import { afterEach, expect, test, vi } from "vitest";
import { whenLoaded } from "./page-ready";

const setState = (value: DocumentReadyState) => {
  Object.defineProperty(document, "readyState", { value, configurable: true });
  document.dispatchEvent(new Event("readystatechange"));
};

afterEach(() => {
  Reflect.deleteProperty(document, "readyState");
  vi.useRealTimers();
});

test.each([
  { name: "with its event", hasEvent: true },
  { name: "without it, as on a page that tries to open an app", hasEvent: false },
])("a loaded page calls back once: $name", ({ hasEvent }) => {
  vi.useFakeTimers();
  const callback = vi.fn();
  setState("interactive");
  whenLoaded(callback);
  setState("interactive");
  vi.runAllTimers();
  expect(callback).not.toHaveBeenCalled();

  setState("complete");
  if (hasEvent) window.dispatchEvent(new Event("load"));
  vi.runAllTimers();
  expect(callback).toHaveBeenCalledOnce();
});
