/*
 * Tests the JSONP fetches for older pages and for components without a network. Script loading is
 * replaced by a fake that records each URL and behaves as `server` says. Importing `jsonp-fetch`
 * also replaces `window.fetch`, so some tests call that one, as page code would. Requests that
 * aren't JSONP use data URLs, which the standard fetch can answer.
 */
import { afterEach, expect, test, vi } from "vitest";
import { addScript } from "../../shared/network/script-element";
import { globalsByName } from "../../shared/runtime";
import componentFetch from "./component-fetch";
import jsonpFetch from "./jsonp-fetch";
import plainFetch from "./plain-fetch";

/** A server whose scripts call the callback that the URL names. */
const urls: string[] = [];
let server: "data" | "silence" | "failure" = "data";
// Vitest moves this call above the imports. That works because `urls` and `server` are touched
// only when `addScript` is called, not while the mock is set up.
vi.mock("../../shared/network/script-element", () => ({
  addScript: vi.fn((url: string) => {
    urls.push(url);
    // The callback is the last query parameter, so its name is all that follows the last "=".
    const name = url.slice(url.lastIndexOf("=") + 1);
    // The timer lets `addScript` return before the response arrives, as with a real script.
    if (server === "data") setTimeout(() => Reflect.get(window, name)({ x: 1 }));
    const loaded = server === "failure" ? Promise.reject(new Error("not loaded")) : new Promise(() => {});
    return { element: document.createElement("script"), loaded };
  }),
}));

afterEach(() => {
  server = "data";
  urls.length = 0;
  vi.restoreAllMocks();
  vi.useRealTimers();
});

// A ".jsonp" path is enough to select JSONP. A callback named in the URL beats the option and
// moves to the end; under a longer key it also stays where it was. An empty one, as in
// "?callback", still beats "cb", but then a name is generated. That name has 2 to 9 digits: up to
// five from the clock and up to four random ones.
test.each<[string, object, RegExp]>([
  ["//a/b.jsonp", {}, /^\/\/a\/b\.jsonp\?callback=jsonp_\d{2,9}$/],
  ["//a/b?x=1#part", { method: "JsonP", callback: "cb" }, /^\/\/a\/b\?x=1&callback=cb$/],
  ["//a/b?callback=own&x=1", { method: "jsonp", callback: "cb" }, /^\/\/a\/b\?x=1&callback=own$/],
  ["//a/b?callback=own", { method: "jsonp" }, /^\/\/a\/b\?callback=own$/],
  ["//a/b?jsonpcallback=own", { method: "jsonp" }, /^\/\/a\/b\?jsonpcallback=own&callback=own$/],
  ["//a/b?callback", { method: "jsonp", callback: "cb" }, /^\/\/a\/b\?callback=jsonp_\d+$/],
  ["//a/b", { method: "jsonp", callback: "cb", body: { q: "a b" } }, /^\/\/a\/b\?q=a%20b&callback=cb$/],
  ["//a/b", { method: "jsonp", callback: "cb", body: "q=a b" }, /^\/\/a\/b\?q=a%20b&callback=cb$/],
  ["//a/b", { method: "jsonp", callback: "cb", jsonpCallback: "fn" }, /^\/\/a\/b\?fn=cb$/],
])("%s with %j asks for one script", async (url, options, expected) => {
  const response = await window.fetch(url, options);
  expect(urls).toEqual([expect.stringMatching(expected)]);
  expect([response.ok, await response.json(), await response.text()]).toEqual([true, { x: 1 }, '{"x":1}']);
});

test("the requests are numbered, and the page's fetch is the one that sends them", async () => {
  expect(window.fetch).toBe(jsonpFetch);
  // Earlier tests have raised the counter, and the script's id ends in it.
  jsonpFetch.jsonpcount = 0;
  await jsonpFetch("//a", { method: "jsonp", callback: "cb" });
  expect(vi.mocked(addScript).mock.lastCall![1]).toMatchObject({ id: "callback_cb_1" });
  // Here ".jsonp" comes after the "?", and only the part before it counts, so the standard fetch
  // gets the request.
  await expect((await window.fetch("data:,plain?.jsonp")).text()).resolves.toBe("plain?.jsonp");
  expect(plainFetch).toBe(jsonpFetch.standard);
});

test("timeouts and scripts that don't load are reported with the URL", async () => {
  vi.useFakeTimers();
  server = "silence";
  // A timeout of 0 means the default of 2000 ms to `jsonpFetch`, but no wait at all to
  // `componentFetch`, which uses its default only when none is given.
  const outcomes = [
    jsonpFetch("//a", { method: "jsonp", callback: "late", timeout: 0 }),
    componentFetch("//b", { mode: "jsonp" }),
    componentFetch("//c", { mode: "jsonp", timeout: 0 }),
  ].map((outcome) => outcome.catch(({ message }) => `${message} after ${Date.now() - started} ms`));
  // The handlers above read this only once a request fails, which is after this line has run.
  const started = Date.now();
  await vi.advanceTimersByTimeAsync(5000);
  expect(await Promise.all(outcomes)).toEqual([
    "JSONP request to //a? timed out after 2000 ms",
    "JSONP request to //b? timed out after 5000 ms",
    "JSONP request to //c? timed out after 0 ms",
  ]);
  // The callback stays defined after the timeout, so a script that arrives late doesn't call a
  // missing function.
  expect(globalsByName.late, "absorbs the late response").toBeTypeOf("function");
  server = "failure";
  // The message has the URL as prepared for a further parameter, hence the "&", but without the
  // callback.
  await expect(componentFetch("//d?x", { mode: "jsonp" })).rejects.toThrow("JSONP request to //d?x& error");
});

test("page components name the callback differently and can ask for a cross-origin script", async () => {
  const response = await componentFetch("//a?b", { mode: "jsonp", jsonpScriptCORS: true });
  await expect(response.json()).resolves.toEqual({ x: 1 });
  // The name holds the full time in milliseconds, 13 digits, and a random number of up to six.
  expect(urls[0]).toMatch(/^\/\/a\?b&callback=jsonp_\d{13}_\d{1,6}$/);
  expect(vi.mocked(addScript).mock.lastCall![1]).toMatchObject({ crossorigin: true });
  await expect((await componentFetch("data:,x")).text()).resolves.toBe("x");
});
