/*
 * Checks the requests and the cache of `ServerWidget`. Most services are scripts in data URLs, so
 * real script elements load without a server, and a real `Loader` stands in the global that the
 * widget looks for. Tests of the cache's age and of late errors use fake timers; the hook below
 * puts timers and globals back after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Loader } from "../../loader/api";
import ServerWidget from "./server-widget";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A JSONP service in a data URL, which ignores the query behind its comment sign. */
const serviceGiving = (response: unknown) =>
  `data:text/javascript,window[/=(jsonp_\\d+)/.exec(document.currentScript.src)[1]](${encodeURIComponent(JSON.stringify(response))})//`;

/**
 * Resolves with the callback's arguments as an array, error first. A failed request resolves too,
 * so that tests can compare it.
 */
const ask = (widget: ServerWidget, params = {}) =>
  new Promise((resolve) => widget.request(params, (...result) => resolve(result)));

// In the first row the control character is taken out before parsing, so `{"a":\x011}` gives `{ a:
// 1 }`. A refused response still reaches the callback beside its error. The last script sets no
// global, which counts as no response.
test.each([
  [{ server: { url: serviceGiving('{"a":\x011}') } }, [null, { a: 1 }]],
  [{ server: { url: serviceGiving({ a: 1 }) }, validate: () => false }, [{ code: 201 }, { a: 1 }]],
  [{ server: { url: "/nothing.jsonp" } }, [{ code: 202, msg: "error" }, undefined]],
  [{ server: { url: "data:text/javascript,window.given=5", dataType: "script" } }, [null, 5]],
  [{ server: { url: "data:text/javascript,", dataType: "script" } }, [{ code: 201 }, undefined]],
])("%j gives %j, which is cached if it is valid", async (settings, result) => {
  vi.stubGlobal("rozadere", new Loader());
  // Stubbed although it is undefined, so that the hook also removes what a row's script assigns;
  // the last row relies on finding nothing.
  vi.stubGlobal("given", undefined);
  const widget = new ServerWidget({ cache: true, ...settings });
  const events: string[] = [];
  for (const name of ["beforeSend", "request", "complete"] as const) widget.on(name, () => events.push(name));
  expect(await ask(widget, { globalVar: "given" })).toEqual(result);
  // The callback runs before "complete", but the test goes on only once `finish` has returned, so
  // the last event is there.
  expect([events, widget.loading]).toEqual([["beforeSend", "request", "complete"], false]);
  expect(widget.getCacheList()).toHaveLength(result[0] ? 0 : 1);
});

test("a request with a circular parameter, which no URL can hold, fails as any other", async () => {
  const params: Record<string, unknown> = {};
  params.self = params;
  const widget = new ServerWidget({ cache: true });
  expect(await ask(widget, params)).toEqual([{ code: 202, msg: "error" }, undefined]);
});

test("the cache holds the newest ten responses for an hour", async () => {
  vi.useFakeTimers();
  const widget = new ServerWidget({ cache: true });
  // Page 0 is saved twice and moves to the end, so page 10, the eleventh, pushes out page 1.
  for (const page of [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 0, 10]) widget.saveData({ page }, `page ${page}`);
  expect([await ask(widget, { page: 0 }), widget.getData({ page: 1 })]).toEqual([
    [null, "page 0"],
    undefined,
  ]);
  // An entry whose age equals `maxAge` is already too old.
  vi.advanceTimersByTime(3_600_000);
  expect(widget.getData({ page: 10 })).toBeUndefined();
});

test("a check that throws refuses the response, and its error surfaces afterwards", async () => {
  // Fake timers hold the late error back until `runAllTimers` lets it out.
  vi.useFakeTimers();
  vi.stubGlobal("rozadere", new Loader());
  const server = { url: "data:text/javascript,window.given=5", dataType: "script" };
  const validate = () => {
    throw new Error("broken");
  };
  const widget = new ServerWidget({ server, validate });
  expect(await ask(widget, { globalVar: "given" })).toEqual([{ code: 201 }, 5]);
  expect(() => vi.runAllTimers()).toThrow("broken");
  expect(widget.loading).toBe(false);
});
