import { afterEach, beforeEach, expect, test } from "vitest";
import { sendImage } from "../network/beacon";
import { addHeaders, noteFetchHeaders } from "./request-headers";
import { awaitEvents, type EndedRequest, watchRequests } from "./request-watcher";

const { fetch } = window;
const { prototype } = XMLHttpRequest;
const { open, send, setRequestHeader } = prototype;
const file = "/package.json";
const nowhere = "http://localhost:1/";
let seen: EndedRequest[];
let order: string[];

const note = (request: EndedRequest) => {
  seen.push(request);
  order.push("monitor");
  throw new Error("the monitor's own");
};

beforeEach(() => {
  seen = [];
  order = [];
});

afterEach(() => {
  Object.assign(prototype, { open, send, setRequestHeader });
  window.fetch = fetch;
});

/** Sends a request to its end; `prepare` sees it opened. */
async function request(url: string, prepare?: (xhr: XMLHttpRequest) => void, xhr = new XMLHttpRequest()) {
  xhr.open("post", url);
  prepare?.(xhr);
  const ended = new Promise((resolve) => {
    xhr.addEventListener("loadend", () => setTimeout(resolve), { once: true });
  });
  xhr.send("a body");
  return { xhr, ended };
}

test("an XHR is reported once, before the page's handler, also when its object is used again", async () => {
  watchRequests(note);
  const { xhr, ended } = await request("/one?a=1", (xhr) => {
    xhr.setRequestHeader("X-Own", "1");
    xhr.onreadystatechange = () => xhr.readyState === 4 && order.push("page");
  });
  await ended;
  await request("/never", undefined, xhr) /* opened again before it ends */;
  await (await request("/two", undefined, xhr)).ended;
  expect(order).toEqual(["monitor", "page", "monitor", "page"]);
  expect(seen.map(({ url }) => url)).toEqual(["/one?a=1", "/two"]);
  expect(seen[0]).toMatchObject({ method: "post", body: "a body", headers: { "X-Own": "1" }, xhr });
});

test.each([
  ["the page's late handler takes the monitor's place", {}, []],
  ["by events the end is seen all the same", { awaitEnd: awaitEvents }, [undefined, "abort", "timeout"]],
])("%s", async (_, options, causes) => {
  watchRequests(note, options);
  for (const end of ["itself", "abort", "timeout"]) {
    const { xhr, ended } = await request("/", (xhr) => {
      if (end === "timeout") xhr.timeout = 1;
    });
    xhr.onreadystatechange = () => {};
    if (end === "abort") xhr.abort();
    if (end === "timeout") xhr.dispatchEvent(new ProgressEvent("timeout"));
    await ended;
  }
  expect(seen.map(({ cause }) => cause)).toEqual(causes);
});

test.each([{}, { awaitEnd: awaitEvents }])(
  "an XHR that is sent again from its handler is seen twice (%o)",
  async (options) => {
    watchRequests(({ url, xhr }) => order.push(`${url} ${xhr?.status}`), options);
    const xhr = new XMLHttpRequest();
    xhr.open("get", file);
    await new Promise((resolve) => {
      xhr.onload = () => {
        xhr.onload = () => setTimeout(resolve);
        xhr.open("get", `${file}#again`);
        xhr.send();
      };
      xhr.send();
    });
    expect(order).toEqual([`${file} 200`, `${file}#again 200`]);
  },
);

test("a page gets its response unread and its own failure", async () => {
  watchRequests((request) => {
    request.response
      ?.clone()
      .text()
      .then((text) => order.push(text));
    note(request);
  });
  const text = await (await fetch(file)).text();
  const response = await window.fetch(file);
  expect(await response.text()).toBe(text);
  await expect.poll(() => order).toEqual(["monitor", text]);
  const failure = await window.fetch(new Request(nowhere, { method: "put" })).catch((error) => error);
  expect(seen).toMatchObject([
    { method: "GET", url: file, response },
    { method: "PUT", url: nowhere, error: failure },
  ]);
  expect(failure).toBeInstanceOf(TypeError);
});

test("headers are added where the monitor wants them; the page's own stay", async () => {
  const trace = (request: EndedRequest) =>
    addHeaders(request, request.url.includes("traced") ? { "x-trace": "7" } : undefined);
  watchRequests(note, {
    onXhrOpen: trace,
    onFetchCall(request) {
      trace(request);
      noteFetchHeaders(request);
    },
  });
  const options = { headers: { "X-Own": "1" } };
  await (await request("/traced", (xhr) => xhr.setRequestHeader("X-Own", "1"))).ended;
  await window.fetch("/traced", options);
  await window.fetch(new Request("/traced", options));
  await window.fetch("/other", options);
  expect(seen.map(({ headers }) => headers)).toEqual([
    { "x-trace": "7", "X-Own": "1" },
    { "x-trace": "7", "x-own": "1" },
    { "x-trace": "7", "x-own": "1" },
    { "X-Own": "1" },
  ]);
  expect(new Headers(seen[1]!.fetchArgs![1]!.headers).get("x-trace")).toBe("7");
  expect(options).toEqual({ headers: { "X-Own": "1" } });
});

test("what goes to no server, and records, are none of the page's requests", async () => {
  watchRequests(note);
  const picture = "data:image/gif;base64,R0lGODlhAQABAAAAACw=";
  const blob = await (await window.fetch(picture)).blob();
  const ownUrl = URL.createObjectURL(blob);
  await window.fetch(new Request(ownUrl));
  const xhr = new XMLHttpRequest();
  xhr.open("get", ownUrl);
  xhr.send();
  await new Promise((resolve) => xhr.addEventListener("loadend", resolve));
  await new Promise((resolve) => sendImage("/record", resolve));
  expect(seen).toEqual([]);
  await (await request("/", undefined, xhr)).ended;
  expect(seen).toHaveLength(1);
});

test("several monitors, a page without fetch and one with a polyfill get along", async () => {
  window.fetch = Object.assign(() => undefined as any, { polyfill: true });
  watchRequests(note);
  watchRequests(note, { fetch: false });
  expect((window.fetch as any).polyfill).toBe(true);
  expect(window.fetch("/")).toBeUndefined();
  (window as any).fetch = null;
  watchRequests(note);
  expect(window.fetch).toBeNull();
  await (await request("/")).ended;
  expect(seen.length).toBe(3);
});
