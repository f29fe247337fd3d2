/*
 * Follows a record through sendImage() by its two ways, `fetch` and an image, and checks what
 * `onDone` hears. The tests put their own `fetch` on the window to make it missing, failing or
 * slow. The room taken by records under way is counted across the tests, so each record has to
 * end.
 */
import { afterEach, expect, test, vi } from "vitest";
import { sendImage } from "./beacon";

const file = URL.createObjectURL(new Blob(["GIF89a"], { type: "image/gif" }));
/**
 * Kept because the tests assign `window.fetch` directly, which restoreAllMocks() doesn't undo.
 */
const { fetch } = window;

afterEach(() => {
  window.fetch = fetch;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const sent = (url: string) => new Promise<boolean>((resolve) => sendImage(url, resolve));

test("a record outlives its page, with the visitor's cookies", async () => {
  const spy = vi.spyOn(window, "fetch");
  // With `no-cors`, any response counts as arrival, whatever its status.
  expect(await sent("/a?b=1")).toBe(true);
  expect(spy.mock.calls).toMatchObject([
    ["/a?b=1", { keepalive: true, mode: "no-cors", credentials: "include" }],
  ]);
});

const pixel = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";

test("an image takes the record where there is no fetch", async () => {
  window.fetch = undefined as any;
  expect(await sent(pixel)).toBe(true);
  // No blob has this altered URL, so the image fires `error`.
  expect(await sent(file.replace("blob:", "blob:x"))).toBe(false);
});

test("a record that failed isn't sent again: the collector may have it", async () => {
  window.fetch = () => Promise.reject(new TypeError("Failed to fetch"));
  const images = vi.spyOn(window, "Image");
  expect(await sent("/a")).toBe(false);
  expect(images).not.toHaveBeenCalled();
});

test.each([true, false])(
  "of many records at once, images take those that the browser would refuse; the collector responds: %s",
  async (responds) => {
    let end = () => {};
    const response = new Promise<Response>((resolve, reject) => {
      end = () => (responds ? resolve(new Response()) : reject(new TypeError("Failed to fetch")));
    });
    const fetched = vi.fn(() => response);
    window.fetch = fetched;
    const images = vi.spyOn(HTMLImageElement.prototype, "src", "set");
    // Each record counts 2,000 and its URL's 78 characters. If nothing else is under way, 192 of
    // them take 398,976 of the 400,000, and the other 108 go as images.
    const all = Array.from({ length: 300 }, () => sent(pixel));
    const byFetch = fetched.mock.calls.length;
    expect(byFetch).toBeLessThanOrEqual(256);
    expect(byFetch + images.mock.calls.length).toBe(300);
    // Only now does any `fetch` settle; until here the room taken could only grow, which the
    // counts above rely on.
    end();
    // Records from `byFetch` on went as images, which load the pixel whether the collector
    // responds or not.
    expect(await Promise.all(all)).toEqual(all.map((_, at) => responds || at >= byFetch));
    // Each record has given its room back by now, so the next goes by `fetch` again.
    fetched.mockClear();
    await sent(pixel);
    expect(fetched).toHaveBeenCalledOnce();
  },
);

test("a collector that hangs is given up after half a minute, and not asked again", async () => {
  vi.useFakeTimers();
  // Settles only through the signal, so the record can end only by the timer's abort.
  window.fetch = (_, options) =>
    new Promise((_, reject) =>
      options!.signal!.addEventListener("abort", () => reject(new Error("aborted"))),
    );
  const images = vi.spyOn(window, "Image");
  const onDone = vi.fn();
  sendImage("/slow", onDone);
  await vi.advanceTimersByTimeAsync(29_999);
  expect(onDone).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(onDone).toHaveBeenCalledExactlyOnceWith(false);
  expect(images).not.toHaveBeenCalled();
});

test("an image that hangs is given up too: the page waits for it", async () => {
  vi.useFakeTimers();
  // Only the first assignment is swallowed, so the image never begins to load. The timer's later
  // one reaches the real setter, and the `error` event that follows ends the record.
  const src = vi.spyOn(HTMLImageElement.prototype, "src", "set").mockImplementationOnce(() => {});
  window.fetch = undefined as any;
  const onDone = vi.fn();
  sendImage("/slow", onDone);
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(onDone).toHaveBeenCalledExactlyOnceWith(false));
  expect(src.mock.calls).toEqual([["/slow"], [""]]);
});

test("one that was given up is heard of no more, and not sent again", async () => {
  const onDone = vi.fn();
  const spy = vi.spyOn(window, "fetch");
  const images = vi.spyOn(window, "Image");
  const record = sendImage("/slow", onDone);
  record.abort();
  // abort() drops `onDone` before it cancels the request, so the clean-up after this rejection has
  // nobody to tell.
  await expect(spy.mock.results[0]!.value).rejects.toThrow();
  await Promise.resolve();
  expect(onDone).not.toHaveBeenCalled();
  expect(images).not.toHaveBeenCalled();
});
