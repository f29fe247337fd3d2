/*
 * Checks how module loading shares requests, gives up on modules and announces those that come
 * late. Fake timers drive the loader and the limits alike, so a test starts a load, moves the
 * clock and only then looks at the outcome. Since nothing moves by itself, a load has to be
 * started before the clock is advanced and awaited after it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createTestLoader } from "../../loader/core/loader-for-tests";
import { createModuleLoading, deadlineMs, gatherMs } from "./load-modules";
import { fetchClasses } from "./module-classes";

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** The real loader on a CDN that has the modules "a" and "b". */
function setUp() {
  const cdn = createTestLoader();
  const onLate = vi.fn();
  const onFound = vi.fn();
  const loading = createModuleLoading(cdn.loader, onFound);
  cdn.publish("a");
  cdn.publish("b");
  /** Resolves to the ids that have loaded. */
  async function load(...ids: string[]) {
    const loaded = loading.load(ids, { onLate }).then(() => ids.filter(loading.exportsOf));
    // A full deadline passes with each call, so even a module that hangs can't keep the result
    // from coming.
    await vi.advanceTimersByTimeAsync(deadlineMs);
    return loaded;
  }
  return { ...cdn, loading, onLate, onFound, load };
}

test("modules come in one combo, and only once", async () => {
  const { load, requested } = setUp();
  expect(await load()).toEqual([]);
  // The second "a" is dropped from the request but not from the result, which filters the ids as
  // given.
  expect(await load("a", "b", "a")).toEqual(["a", "b", "a"]);
  expect(await load("b")).toEqual(["b"]);
  expect(requested).toEqual(["??a.js,b.js"]);
});

test.each<[string, (cdn: ReturnType<typeof setUp>) => unknown]>([
  ["is missing", () => {}],
  ["requires a missing one", ({ publish }) => publish("x", "missing")],
  ["defines nothing", ({ files }) => (files.x = () => {})],
  [
    "throws",
    ({ files, loader }) => {
      loader.Config.onModuleError = () => {};
      files.x = () => loader.add("x", () => JSON.parse("{"));
    },
  ],
  ["hangs", ({ hanging }) => (hanging.pattern = /x\.js/)],
])("a module that %s costs only itself, and is not requested again", async (_, breakIt) => {
  const cdn = setUp();
  breakIt(cdn);
  expect(await cdn.load("a", "x", "b")).toEqual(["a", "b"]);
  cdn.requested.length = 0;
  const again = vi.fn();
  cdn.loading.load(["a", "x"]).then(again);
  // Only promises get to run here. The second load must end without a timer: `x` is either in
  // `missed` and not awaited, or its request has settled.
  await vi.advanceTimersByTimeAsync(0);
  expect(again).toHaveBeenCalled();
  expect(cdn.requested).toEqual([]);
});

test("a file that is lost once is requested again", async () => {
  const { loader, load } = setUp();
  const fetchFile = loader.Config.loadModsFn;
  loader.Config.loadModsFn = (_, { error }) => {
    // Only the first request fails; the next one goes to the CDN again.
    loader.Config.loadModsFn = fetchFile;
    setTimeout(() => error?.call(document.body));
  };
  expect(await load("a")).toEqual(["a"]);
});

test.each([
  ["by itself", () => {}],
  [
    "as somebody asks for it again",
    ({ loading, load }: ReturnType<typeof setUp>) => {
      loading.forgetFailures();
      load("x");
    },
  ],
])("a lost module that comes %s is announced once, to all that went without", async (_, askAgain) => {
  const cdn = setUp();
  const { load, loading, publish, onFound, onLate } = cdn;
  expect(await load("a", "x")).toEqual(["a"]);
  // Without this, the next load would find the settled request and ask for nothing.
  loading.forgetFailures();
  expect(await load("x")).toEqual([]);
  publish("x");
  askAgain(cdn);
  await vi.advanceTimersByTimeAsync(60_000);
  expect([onFound.mock.calls, onLate.mock.calls]).toEqual([[["x"]], [["x"]]]);
  expect(await load("x")).toEqual(["x"]);
});

test("a module that arrives after the deadline is announced", async () => {
  const { load, hanging, onLate } = setUp();
  hanging.pattern = /b\.js/;
  expect(await load("a", "b")).toEqual(["a"]);
  // Giving up and the wait's limit are both due at `deadlineMs`. The timer for giving up is set
  // first, so it finds nobody in `missed`; `onLate` is added only after the wait.
  expect(onLate).not.toHaveBeenCalled();
  for (const respond of hanging.release) respond();
  expect(await load("a", "b")).toEqual(["a", "b"]);
  expect(onLate).toHaveBeenCalledOnce();
});

test("who can go on with some modules waits a moment for the others, and hears what becomes of them", async () => {
  const { loading, hanging, onLate } = setUp();
  hanging.pattern = /b\.js/;
  const wait = { isEnough: (loaded: string[]) => loaded.length > 0, onLate };
  const isOver = vi.fn();
  loading.load(["b"]);
  loading.load(["a", "b"], wait).then(isOver);
  await vi.advanceTimersByTimeAsync(gatherMs - 10);
  expect(isOver).not.toHaveBeenCalled();
  // The clock is at 410 ms: "a" came within the first 10, and `gatherMs` has run out since.
  await vi.advanceTimersByTimeAsync(20);
  expect(isOver).toHaveBeenCalled();
  expect([onLate.mock.calls, loading.isUnderWay("b")]).toEqual([[], true]);

  // Here `onLate` has been in `missed` since the wait ended, so giving up at 6000 ms does reach
  // it. The late arrival is then the second call.
  await vi.advanceTimersByTimeAsync(deadlineMs);
  expect([onLate.mock.calls, loading.isUnderWay("b")]).toEqual([[["b"]], false]);
  for (const respond of hanging.release) respond();
  await vi.advanceTimersByTimeAsync(10);
  expect(onLate).toHaveBeenCalledTimes(2);
  expect(loading.exportsOf("b")).toBe("b");
});

test("whoever asks for a module that somebody else has given up hears of it too, once", async () => {
  const { loading, hanging, onLate } = setUp();
  hanging.pattern = /b\.js/;
  loading.load(["b"], { limitMs: 100 });
  await vi.advanceTimersByTimeAsync(200);
  // "b" has been in `missed` since 100 ms, so both loads wait for "a" alone. Each adds the same
  // `onLate` to a set, which keeps it once.
  for (let passes = 0; passes < 2; passes++) loading.load(["a", "b"], { onLate });
  await vi.advanceTimersByTimeAsync(200);
  for (const respond of hanging.release) respond();
  await vi.advanceTimersByTimeAsync(10);
  expect(onLate.mock.calls).toEqual([["b"]]);
});

test("classes are found by full name, and only those that exist", async () => {
  const { loading, publish } = setUp();
  // A published module exports its own id, which `mainExport` returns as it has no `default`.
  publish("pmod-a/index");
  const classes = fetchClasses(loading, [{ fullName: "pmod-a" }, { fullName: "constructor" }]);
  await vi.advanceTimersByTimeAsync(deadlineMs);
  expect(await classes).toEqual({ "pmod-a": "pmod-a/index" });
  // `toEqual` overlooks inherited members, so this needs a check of its own: an ordinary object
  // would yield `Object` here.
  expect((await classes).constructor).toBeUndefined();
});
