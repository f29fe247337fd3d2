import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MiniLoginEmbedder } from "./embedder";
import { json2str, merge, toQueryString } from "./helpers";

const origin = "http://passport.example";
const iframeUrl = `${origin}/small.htm`;
let embedder: MiniLoginEmbedder;
// Embedders listen for good, so each test has a listener of its own.
let onMessage: ReturnType<typeof vi.fn<(message: unknown) => void>>;

beforeEach(() => {
  onMessage = vi.fn();
  document.body.innerHTML = '<div id="orvanta-login-iframe"></div>';
  embedder = new MiniLoginEmbedder();
  embedder.addEvent("onMessage", onMessage);
  embedder.addEvent("onMessage", onMessage);
});
afterEach(() => {
  vi.useRealTimers();
});

const frame = () => document.querySelector<HTMLIFrameElement>("#orvanta-login-box")!;
const postFromFrame = (message: unknown, from = origin) =>
  window.dispatchEvent(
    new MessageEvent("message", {
      origin: from,
      data: typeof message === "string" ? message : encodeURIComponent(JSON.stringify(message)),
    }),
  );

test("the frame's URL carries the settings", () => {
  embedder.init({ iframeUrl, appName: "a b", loginId: "me", queryStr: "&x=1" });
  expect(frame().src.replace(/[\d.]+$/, "")).toBe(
    `${iframeUrl}?lang=zh_CN&appName=a%20b&appEntrance=default&styleType=vertical&bizParams=&notLoadSsoView=false&notKeepLogin=false&isMobile=false&loginId=me&x=1&rnd=`,
  );
  expect(() => new MiniLoginEmbedder().init({ targetId: "missing" })).toThrow("missing");
});

test("a script URL gets no frame", () => {
  expect(() => embedder.init({ iframeUrl: "javascript:void 0//" })).toThrow("script");
  expect(frame()).toBeNull();
});

test("the frame can ask for its size, and the first one is remembered", () => {
  embedder.init({ iframeUrl });
  const size = () => `${frame().width}x${frame().height}`;
  postFromFrame({ action: "resizeIframe", width: 300, height: 400 });
  postFromFrame({ action: "resizeIframe", width: 500, height: 600 });
  expect(size()).toBe("500x600");
  embedder.restoreOriginalWidth();
  expect(size()).toBe("300x600");
  embedder.config.resizeIframeWidthFix = true;
  postFromFrame({ action: "resizeIframe", width: 9, height: 8 });
  expect(size()).toBe("300x8");

  postFromFrame({ action: "otherAction", hideIframe: true });
  expect(onMessage).toHaveBeenCalledTimes(4);
  postFromFrame({ action: "resizeIframe", width: 1, height: 1 });
  expect([size(), onMessage.mock.calls.length]).toEqual(["300x8", 4]);
  postFromFrame({ action: "otherAction", showIframe: true });
  expect([frame().offsetHeight, embedder.temp.target!.className]).toEqual([8, "iframe-show"]);
});

test("others' messages do nothing, unreadable ones are relayed as empty", () => {
  embedder.init({ iframeUrl });
  postFromFrame({ action: "otherAction" }, "http://evil.example");
  expect(onMessage).not.toHaveBeenCalled();
  for (const text of ["{}", '{"action"', "%action", '"action"']) postFromFrame(text);
  expect(onMessage.mock.calls).toEqual([[""], [""], [""], [""]]);
});

test("browsers without posted messages take them from the window's name, each once", () => {
  vi.useFakeTimers();
  const { postMessage } = window;
  window.name = "mine";
  embedder = new MiniLoginEmbedder();
  embedder.addEvent("onMessage", onMessage);
  Reflect.deleteProperty(window, "postMessage");
  embedder.init({ iframeUrl });
  window.postMessage = postMessage;
  window.name = `x[@]${origin}[login-iframe-message]{"action":"otherAction"}`;
  vi.advanceTimersByTime(200);
  expect(onMessage).toHaveBeenCalledExactlyOnceWith({ action: "otherAction" });
  embedder.sleep();
  expect(window.name).toBe("mine");
});

test("the helpers serialize and merge", () => {
  expect(json2str({ a: 'x"\\', b: 0, c: [0, null, { d: true }] })).toBe(
    '{"a":"x\\"\\\\","c":["0","null",{"d":"true"}]}',
  );
  expect(toQueryString({ "a b": [1, 2], c: null, d: undefined })).toBe("a%20b=1&a%20b=2&c=&d");
  expect(merge({ a: 1 }, { a: 2 }, undefined, { a: 3 })).toEqual({ a: 2 });
});
