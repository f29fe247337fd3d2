/*
 * Runs `fetchFile` against a stubbed native engine, with several forms of response and failure,
 * and once as a script load on a web page.
 */
import { afterEach, expect, test, vi } from "vitest";
import { fetchFile } from "./file-transports";

// Hoisted code runs before the imports, so the global exists when the tested modules are
// evaluated.
vi.hoisted(() => {
  window.callNative = () => {};
});

const responding = (response: unknown) => (_: object, onDone: (response: unknown) => void) =>
  onDone(response);

afterEach(() => vi.unstubAllGlobals());

test.each<[string, object, unknown]>([
  ["an object", { fetch: responding({ ok: true, data: { a: 1 } }) }, { a: 1 }],
  ["JSON in JSON", { fetch: responding(JSON.stringify({ ok: true, data: '{"a":1}' })) }, { a: 1 }],
  ["an older engine's text", { sendHttp: responding('{"a":1}') }, { a: 1 }],
  ["broken data", { fetch: responding({ ok: true, data: "{" }) }, "the response.data in not valid json"],
  ["a failure", { fetch: responding({ ok: false, status: 404, statusText: "Not Found" }) }, "404 Not Found"],
  ["no way to ask", {}, "No fetch or sendhttp service"],
])("the native engine has %s", async (_, stream, outcome) => {
  vi.stubGlobal("NatyxEnvironment", {});
  vi.stubGlobal("__natyx_require__", () => stream);
  const file = { url: "https://cdn.example/data.jsonp", callback: "onFile", timeout: 60_000 };
  // A rejection becomes its message, so one column of the table can hold both data and errors.
  expect(await fetchFile(file).catch(({ message }) => message)).toEqual(outcome);
});

test("a web page with a global callNative still loads its fallback files as scripts", async () => {
  // The closing `//` turns the appended `?callback=onFile` into a script comment.
  const file = `data:text/javascript,onFile({a:1})//`;
  expect(await fetchFile({ url: file, callback: "onFile", timeout: 60_000 })).toEqual({ a: 1 });
});
