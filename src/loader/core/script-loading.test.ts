/*
 * Tests `getScript` with real elements in the document: how callers share one, how failure and
 * timeout are reported, which attributes it gets, and how style sheets are polled. Data URLs serve
 * as files that do arrive.
 */
import { afterEach, expect, test, vi } from "vitest";
import { loader } from "./loader";
import { loaderForTests } from "./loader-for-tests";

const { getScript } = loader;
loaderForTests();
afterEach(() => {
  vi.useRealTimers();
});

const script = (text: string) => `data:text/javascript,${encodeURIComponent(text)}`;
const ended = (start: (callbacks: { success(): void; error(): void }) => void) =>
  new Promise<string>((resolve) => {
    start({ success: () => resolve("success"), error: () => resolve("error") });
  });

test("callers of one address share its element, and each hears of it once, in order", async () => {
  const heard: string[] = [];
  const address = script("window.runs = (window.runs || 0) + 1");
  const element = getScript(address, () => {
    heard.push("first");
    throw new Error("page");
  });
  window.addEventListener("error", (event) => event.preventDefault(), { once: true });
  // Asked for while the first is under way, so it gets the same element, and hears of it although
  // the first callback throws.
  expect(await ended((callbacks) => expect(getScript(address, callbacks)).toBe(element))).toBe("success");
  expect(heard).toEqual(["first"]);
  expect((window as any).runs).toBe(1);
  // Once the script has ended, the same address makes a new element.
  await ended((callbacks) => expect(getScript(address, callbacks)).not.toBe(element));
});

test("a failure, and a script that never answers", async () => {
  expect(await ended((callbacks) => getScript("http://127.0.0.1:1/x.js", callbacks))).toBe("error");
  expect(await ended((callbacks) => getScript("http://127.0.0.1:1/x.css", callbacks))).toBe("error");

  vi.useFakeTimers();
  const [success, error] = [vi.fn(), vi.fn()];
  const element = getScript("http://hangs.test/", { success, error, timeout: 5 })!;
  vi.advanceTimersByTime(4999);
  expect(error).not.toHaveBeenCalled();
  // The timeout is in seconds: 5 brings the error at 5000 ms, and not yet at 4999. A load event
  // after that no longer counts.
  vi.advanceTimersByTime(1);
  element.dispatchEvent(new Event("load"));
  expect([error.mock.calls, success.mock.calls]).toEqual([[[]], []]);
  expect(error.mock.contexts).toEqual([element]);
});

test("attributes of the element", () => {
  loader.config("crossorigin", true);
  // The random text makes each address new, so no call shares an element that has the attributes
  // of another.
  const html = (...options: any[]) =>
    (getScript(script(`${Math.random()}`), ...options) as HTMLElement).outerHTML;
  expect(html()).toContain('crossorigin="anonymous"');
  expect(html({ crossorigin: false, attrs: { "data-a": "b" }, charset: "gbk" })).toMatch(
    /^(?!.*crossorigin).*gbk.*data-a="b"/,
  );
  expect(html(undefined, "big5", false)).toMatch(/^(?!.*crossorigin).*big5/);
});

test("with load events distrusted, style sheets are polled", async () => {
  loader.config("forceCssPoll", true);
  // The fragment makes the address end in `.css`, the mark of a style sheet.
  const style = `data:text/css,${encodeURIComponent("i{color:red}")}#.css`;
  expect(await ended((callbacks) => getScript(style, callbacks))).toBe("success");
});
