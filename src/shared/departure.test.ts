/*
 * Gives the page the signs of a departure and asks isUnderWay() what the watcher made of them.
 * watchDeparture() creates its watcher once, so the tests share its listeners and the time it
 * noted last.
 */
import { afterEach, expect, test, vi } from "vitest";
import { watchDeparture } from "./departure";

/**
 * The vendor is read only when the watcher is created, so this has to precede the first
 * watchDeparture().
 */
const inWebKit = () => vi.spyOn(navigator, "vendor", "get").mockReturnValue("Apple Computer, Inc.");

afterEach(() => {
  // Takes back the noted departure, which would otherwise count for 15 s and reach into the next
  // case.
  window.dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
  document.body.innerHTML = "";
  vi.restoreAllMocks();
});

// `_blank` and `frame` both name another target, `#here` differs from the page only in its
// fragment, and `tel:` isn't http. The link in the SVG is no HTMLAnchorElement.
test.each([
  ['<a href="https://www.vendaro.com/next"><b>x</b></a>', true],
  ['<a href="https://www.vendaro.com/next" target="_blank"><b>x</b></a>', false],
  ['<a href="https://www.vendaro.com/next" target="frame"><b>x</b></a>', false],
  ['<a href="#here"><b>x</b></a>', false],
  ['<a href="tel:123"><b>x</b></a>', false],
  ['<svg><a href="https://www.vendaro.com/next"><text class="b">x</text></a></svg>', false],
  ["<b>x</b>", false],
])("in WebKit, a click in %s leaves the page: %s", (markup, isLeaving) => {
  // What a listener throws doesn't come out of dispatchEvent(), only as the window's `error`
  // event.
  const onError = vi.fn();
  window.addEventListener("error", onError, { once: true });
  inWebKit();
  // Has to precede the listener below: listeners run in the order they were added, and the watcher
  // ignores a click whose default is already prevented.
  const departure = watchDeparture();
  // The test itself stays.
  window.addEventListener("click", (event) => event.preventDefault(), { once: true });
  document.body.innerHTML = markup;
  document.querySelector("b,.b")!.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true }));
  expect(departure.isUnderWay()).toBe(isLeaving);
  expect(onError).not.toHaveBeenCalled();
});

test.each([
  ["/next", true],
  ["#part", false],
  ["vendaro://item", false],
])("in a WebKit without `beforeunload`, a script that goes to %s leaves the page: %s", (url, isLeaving) => {
  inWebKit();
  const departure = watchDeparture();
  // The test itself stays.
  navigation.addEventListener("navigate", (event) => event.preventDefault(), { once: true });
  location.href = url;
  expect(departure.isUnderWay()).toBe(isLeaving);
});

test("a page that fires `beforeunload` itself isn't being left", () => {
  inWebKit();
  const departure = watchDeparture();
  // An event that a script dispatches has a false `isTrusted`, which the watcher checks.
  window.dispatchEvent(new Event("beforeunload"));
  expect(departure.isUnderWay()).toBe(false);
});

test.each([
  ["come back from an app that a link has opened", false],
  // Then WebKit fails each request.
  ["looked elsewhere while the next page loads", true],
])("who has %s is leaving the page: %s", async (_, isLeaving) => {
  inWebKit();
  if (isLeaving) vi.spyOn(window, "fetch").mockRejectedValue(new TypeError("Load failed"));
  document.body.innerHTML = '<a href="https://www.vendaro.com/next">x</a>';
  const departure = watchDeparture();
  window.addEventListener("click", (event) => event.preventDefault(), { once: true });
  // Notes a departure, without which the watcher would ignore the change of visibility.
  document.querySelector("a")!.click();
  document.dispatchEvent(new Event("visibilitychange"));
  // The watcher has just begun the same request. Waiting for a second one lets the first settle,
  // and comeBack() run if it succeeded.
  await fetch("data:,").catch(() => {});
  expect(departure.isUnderWay()).toBe(isLeaving);
});
