/*
 * Pins down how the value store and its cells behave: when a value is computed, who hears of a
 * change and which definition serves a key. The cases define values, subscribe with recording
 * mocks, push values in by `update`, `resolve` or a captured loader callback, and compare the
 * recorded calls. Delivery is synchronous, so no case awaits anything.
 */
import { expect, test, vi } from "vitest";
import { Cell } from "./cell";
import Model from "./model";

const newModel = () => new Model<Record<string, any>>();

test("a value is computed when first asked for, once, and follows its sources synchronously", () => {
  const model = newModel();
  const compute = vi.fn((a: number) => a * 2);
  model.add("a", { value: 1 });
  model.definitions().follow("double", ["a"], compute);
  model.definitions().once("first", ["a"], (a) => a);
  // Defining a name only registers its loader; the first subscription below starts the work.
  expect(compute).not.toHaveBeenCalled();

  const seen = vi.fn();
  model.onChange(["double", "first"], seen);
  model.onLoad("double", () => {});
  // `double` goes from 2 to 4 before `update` returns, while `first` took its source once and
  // stays 1.
  model.update("a", { value: 2 });
  expect(seen.mock.calls).toEqual([
    [2, 1],
    [4, 1],
  ]);
  // One run for 1 and one for 2: the `onLoad` subscriber shares the cached cell and causes no run
  // of its own.
  expect(compute).toHaveBeenCalledTimes(2);
});

test("an equal update notifies nobody, a loader's equal delivery does, and undefined is ignored", () => {
  const model = newModel();
  // A placeholder until the first subscription runs the loader, which swaps in the real setter.
  let deliver = (_: unknown) => {};
  model.add("a", { load: (set) => (deliver = set) });
  const seen = vi.fn();
  model.onChange("a", seen);
  // Both equal lists get through, since only `update` compares; that gives the two calls expected
  // below.
  for (const value of [undefined, { list: [1] }, { list: [1] }, undefined]) deliver(value);
  model.update("a", { value: { list: [1] } });
  expect(seen).toHaveBeenCalledTimes(2);
});

test("an array waits for all names, takes null for an unknown one, and onLoad runs once", () => {
  const model = newModel();
  let deliver = (_: unknown) => {};
  model.add("now", { value: false });
  model.add("late", { load: (set) => (deliver = set) });
  const [always, once, empty, never] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  model.onChange(["now", "late", "unknown"], always);
  model.onLoad(["now", "late"], once);
  // With nothing to wait for, the handler runs at once without arguments, hence `[[]]` below.
  model.onChange([], empty);
  // A single unknown name has no cell to subscribe to, so nothing is called; inside an array it
  // counts as null.
  model.onChange("unknown", never);
  expect(always).not.toHaveBeenCalled();
  // 0 and the empty string are values like any other; only undefined means "nothing yet".
  deliver(0);
  deliver("");
  expect(always.mock.calls).toEqual([
    [false, 0, null],
    [false, "", null],
  ]);
  expect([once.mock.calls, empty.mock.calls, never.mock.calls]).toEqual([[[false, 0]], [[]], []]);
});

test("the latest definition serves a name until its first use; level goes before the kind of filter", () => {
  const model = newModel();
  const read = (name: any) => {
    let found: unknown;
    model.onLoad(name, (value) => (found = value));
    return found;
  };
  model.add("a", { value: "earlier" });
  model.add("a", { value: "later" });
  model.add("top", { value: "name" });
  // A pattern ranks 5 and `true` ranks 2, so "b" gets the pattern although `true` is added later;
  // "c" is left to `true`.
  model._addModel(/^[ab]/, () => Model._createLiteral("pattern"));
  model._addModel(true, () => Model._createLiteral("any"));
  // By kind, the string "top" (8) would beat this function (2), but level 1 against 0 is compared
  // first.
  model._addModel((key) => key === "top", Model._createLiteral("higher level"), 1);
  const key = {};
  model._addModel(key, Model._createLiteral("object"));
  expect(["a", "b", "c", "top", key].map(read)).toEqual([
    "later",
    "pattern",
    "any",
    "higher level",
    "object",
  ]);
  // The cell of "a" is cached by the first read, so definitions are no longer searched for it.
  model.add("a", { value: "too late" });
  expect(read("a")).toBe("later");
});

test("a subscriber that throws stops no other, and its error surfaces afterwards", () => {
  vi.useFakeTimers();
  const cell = new Cell<number>();
  const [onError, next] = [vi.fn(), vi.fn()];
  cell.then(() => {
    throw new Error("broken");
  }, onError);
  cell.then(next);
  cell.resolve(1);
  expect([onError.mock.calls.length, next.mock.calls]).toEqual([1, [[1]]]);
  // `resolve` returned normally; the error is thrown again from a timer, which the fake clock lets
  // the test catch.
  expect(() => vi.runAllTimers()).toThrow("broken");
  vi.useRealTimers();
});

test("after a nested change the remaining subscribers get the newer value, and a once-subscriber gets one", () => {
  const cell = new Cell<number>();
  const [always, once] = [vi.fn(), vi.fn()];
  // Resolves 2 while 1 is still being handed out. `always` gets 2 from the inner round and 2 again
  // from the outer one, never 1.
  cell.then((value) => value === 1 && cell.resolve(2));
  cell.then(always);
  cell.then(once, undefined, { once: true });
  cell.resolve(1);
  expect([always.mock.calls, once.mock.calls]).toEqual([[[2], [2]], [[2]]]);
});

test("a derived cell follows only the thenable that was returned last", () => {
  const inner = [new Cell<string>(), new Cell<string>()];
  const outer = new Cell<number>();
  const seen = vi.fn();
  outer.then((index) => inner[index]).then(seen);
  // `inner[1]` is returned twice yet followed once, and `inner[0]` is dropped, so "old" never
  // arrives.
  for (const index of [0, 1, 1]) outer.resolve(index);
  inner[1]!.resolve("new");
  inner[0]!.resolve("old");
  expect(seen.mock.calls).toEqual([["new"]]);
});

test("update's loader gets copies of all objects, but arrays share their elements", () => {
  const model = newModel();
  const value = { inner: { list: [{}] } };
  model.add("a", { value });
  const load = vi.fn();
  model.update("a", { load });
  const [copy] = load.mock.calls[0]!;
  // `clone` slices the array without going into it: a new list around the same element.
  expect(copy.inner.list).not.toBe(value.inner.list);
  expect(copy.inner.list[0]).toBe(value.inner.list[0]);
});

// Dates are not plain objects, so their class alone decides; NaN fails `===` and is no object.
test.each([
  [{ a: [1, { b: 2 }] }, { a: [1, { b: 2 }] }, true],
  [{ a: 1 }, { a: 1, b: 2 }, false],
  [[1], ["1"], false],
  [[], {}, false],
  [null, {}, false],
  [new Date(1), new Date(2), true],
  [Number.NaN, Number.NaN, false],
])("%j and %j are equal: %s", (a, b, areEqual) => {
  expect(Model._isEqual(a, b)).toBe(areEqual);
});
