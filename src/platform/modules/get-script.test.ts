import { afterEach, expect, test, vi } from "vitest";
import { readBrowserFlags } from "./browser-flags";
import { createGetScript, type LoadOptions, type ScriptSettings } from "./get-script";
import { createCssPoller } from "./stylesheet-poll";

const flags = readBrowserFlags();
const create = (settings?: Partial<ScriptSettings>) =>
  createGetScript({ crossorigin: false, ...settings }, { ...flags, ...createCssPoller(flags) });
const getScript = create();

afterEach(() => {
  vi.useRealTimers();
});

const script = (code: string) => `data:text/javascript,${encodeURIComponent(code)}`;
const outcome = (start: (callbacks: { success(): void; error(): void }) => void) =>
  new Promise<string>((resolve) => {
    start({ success: () => resolve("success"), error: () => resolve("error") });
  });

test("callers of one URL share its element, and each is called once, in order", async () => {
  const calls: string[] = [];
  const url = script("document.body.dataset.runs = (document.body.dataset.runs || '') + 'x'");
  const element = getScript(url, () => {
    calls.push("first");
    throw new Error("page");
  });
  window.addEventListener("error", (event) => event.preventDefault(), { once: true });
  expect(await outcome((callbacks) => expect(getScript(url, callbacks)).toBe(element))).toBe("success");
  expect(calls).toEqual(["first"]);
  expect(document.body.dataset.runs).toBe("x");
  await outcome((callbacks) => expect(getScript(url, callbacks)).not.toBe(element));
});

test("a failure, and a script that never responds", async () => {
  expect(await outcome((callbacks) => getScript("http://127.0.0.1:1/x.js", callbacks))).toBe("error");
  expect(await outcome((callbacks) => getScript("http://127.0.0.1:1/x.css", callbacks))).toBe("error");

  vi.useFakeTimers();
  const [success, error] = [vi.fn(), vi.fn()];
  const element = getScript("http://hangs.test/", { success, error, timeout: 5 });
  vi.advanceTimersByTime(4999);
  expect(error).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  element.dispatchEvent(new Event("load"));
  expect([error.mock.calls, success.mock.calls]).toEqual([[[]], []]);
  expect(error.mock.contexts).toEqual([element]);
});

test.each(["load", "error"])("a late %s event of a timed-out element leaves a newer load alone", (type) => {
  vi.useFakeTimers();
  const url = script(`"${type}"`);
  const old = getScript(url, { timeout: 1 });
  vi.advanceTimersByTime(1000);
  const [success, error] = [vi.fn(), vi.fn()];
  const newer = getScript(url, { success, error });
  old.dispatchEvent(new Event(type));
  expect([success.mock.calls, error.mock.calls]).toEqual([[], []]);
  expect(getScript(url, success)).toBe(newer);
  newer.dispatchEvent(new Event("load"));
  expect(success).toHaveBeenCalledTimes(2);
});

test("attributes of the element", () => {
  const getScript = create({ crossorigin: true });
  const html = (options?: LoadOptions, charset?: string, crossorigin?: boolean) =>
    getScript(script(`${Math.random()}`), options, charset, crossorigin).outerHTML;
  expect(html()).toContain('crossorigin="anonymous"');
  expect(html({ crossorigin: false, attrs: { "data-a": "b" }, charset: "gbk" })).toMatch(
    /^(?!.*crossorigin).*gbk.*data-a="b"/,
  );
  expect(html(undefined, "big5", false)).toMatch(/^(?!.*crossorigin).*big5/);
});

test("with load events distrusted, style sheets are polled", async () => {
  const getScript = create({ forceCssPoll: true });
  const style = `data:text/css,${encodeURIComponent("i{color:red}")}#.css`;
  expect(await outcome((callbacks) => getScript(style, callbacks))).toBe("success");
});

test("of two links with one URL, the later one is polled", async () => {
  const { pollCss } = createCssPoller(flags);
  const links = ["never loads", "loads"].map((name) =>
    Object.assign(document.createElement("link"), { name, rel: "stylesheet", href: "data:text/css,b{}" }),
  );
  const loaded = vi.fn();
  for (const link of links) pollCss(link, loaded);
  document.head.append(...links);
  await vi.waitFor(() => expect(loaded).toHaveBeenCalled());
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(loaded.mock.contexts).toEqual([links[1]]);
});
