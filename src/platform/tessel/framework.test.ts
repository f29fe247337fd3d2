/*
 * Runs whole frameworks, templates and a countdown against a real document, with fake timers where
 * time or deferred errors matter. Modules are defined inline, so nothing is fetched and `use`
 * finishes before it returns.
 */
import { afterEach, expect, test, vi } from "vitest";
import Countdown from "./entries/countdown";
import Template from "./entries/xtemplate";
import { createFramework } from "./framework";

afterEach(() => {
  vi.useRealTimers();
  document.body.innerHTML = "";
});

test("a factory that throws fails its own module and those that need it, and no other", () => {
  vi.useFakeTimers();
  const { add, use, Env } = createFramework();
  add("broken", () => JSON.parse("{"));
  add("user", () => 1, { requires: ["broken"] });
  add("other", () => 2);
  const [success, error] = [vi.fn(), vi.fn()];
  use("user, other", success, error);
  expect([success.mock.calls.length, error.mock.calls.length]).toEqual([0, 1]);
  // -1 is ERROR and 5 is ATTACHED: "other" is attached although the request as a whole failed.
  expect(["broken", "user", "other"].map((id) => Env.mods[id]?.status)).toEqual([-1, -1, 5]);
  // The factory's error is thrown again from a timer, so it surfaces only when the timers run.
  expect(() => vi.runAllTimers()).toThrow(SyntaxError);
});

test("in a cycle, modules see each other's exports as they stand", () => {
  const { add, require } = createFramework();
  add("hen", ["egg"], (_, require, exports) => void Object.assign(exports, { egg: require("egg") }));
  add("egg", ["hen"], (_, require) => ({ hen: require("hen") }));
  // "egg" runs first and gets the still empty exports of "hen". The factory of "hen" then fills
  // that same object and returns nothing; returning a new object would leave "egg" with the old
  // one.
  expect(require("hen").egg.hen).toBe(require("hen"));
});

test("delegated handlers hear of entering a match, not of moves inside it", () => {
  document.body.innerHTML = "<ul><li><b></b><i></i></li></ul>";
  const { all, DOM } = createFramework();
  const entered: unknown[] = [];
  all("ul").delegate("mouseenter", "li", ({ currentTarget }) => entered.push(currentTarget));
  const move = (from: string, to: string) =>
    DOM.get(to)?.dispatchEvent(new MouseEvent("mouseover", { bubbles: true, relatedTarget: DOM.get(from) }));
  // Coming from the list into `b` enters the `li`; going on from `b` to `i` stays inside it and
  // must not count.
  move("ul", "b");
  move("b", "i");
  expect(entered).toEqual([DOM.get("li")]);
});

test("templates nest conditions and write values as text", () => {
  const template = new Template("{{#if a}}{{#if b}}b{{else}}{{name}}{{/if}}{{else}}none{{/if}}");
  // With `a` set and `b` missing, the inner condition leaves "{{name}}", which the outer one
  // keeps.
  expect([template.render({ a: 1, name: "<i>" }), template.render({})]).toEqual(["&#60;i&#62;", "none"]);
});

test("the countdown moves its hands, and notifies once", () => {
  vi.useFakeTimers();
  document.body.innerHTML = `<p data-config='{"leftTime":61}'><b class="clock-m"></b>:<b class="clock-s"></b></p>`;
  const el = document.querySelector("p")!;
  const onZero = vi.fn();
  new Countdown({ el, clock: ["m", 60, 2, "s", 60, 2, "u", 10, 1] }).notify(0, onZero);
  // 61 seconds are 610 ticks: tenths 0, seconds 1, minutes 1. The hand "u" has no element and is
  // skipped.
  expect(el.textContent).toBe("01:01");
  vi.advanceTimersByTime(2000);
  expect(el.textContent).toBe("00:59");
  // Runs far past the end: the time left stays at 0 and the alarm is gone after its first call.
  vi.advanceTimersByTime(100_000);
  expect([el.textContent, onZero.mock.calls.length]).toEqual(["00:00", 1]);
});
