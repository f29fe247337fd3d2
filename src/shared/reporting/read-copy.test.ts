/*
 * Checks that reading a copy leaves the page's own response usable, and that only text which comes
 * to an end is returned. Streams made by hand and fake timers stand in for a slow or endless
 * connection.
 */
import { afterEach, expect, test, vi } from "vitest";
import { readCopy } from "./read-copy";

afterEach(() => vi.useRealTimers());

const ofType = (type: string) => ({ headers: { "content-type": type } });

test("a copy is read across chunks, and the page's response stays unread", async () => {
  // Each character takes three bytes, so the cut after two splits the first one across chunks.
  const bytes = new TextEncoder().encode("商品");
  const body = new ReadableStream({
    start(stream) {
      stream.enqueue(bytes.slice(0, 2));
      stream.enqueue(bytes.slice(2));
      stream.close();
    },
  });
  const response = new Response(body);
  expect(await readCopy(response)).toBe("商品");
  expect(await response.text()).toBe("商品");
  // The body is used up by now, so cloning fails.
  expect(await readCopy(response)).toBeUndefined();
});

test.each(["application/json", "text/html", ""])("a long text of the type %j is read whole", async (type) => {
  const text = `{"list":"${"x".repeat(2_000_000)}","success":false}`;
  expect(await readCopy(new Response(text, ofType(type)))).toBe(text);
});

// The number is the wait: types naming a stream are never cloned, the others are read for 10,000
// ms.
test.each([
  ["text/event-stream", 0],
  ["application/octet-stream", 0],
  ["application/stream+json", 0],
  ["application/x-ndjson", 10_000],
  ["application/json-seq", 10_000],
])("the page can close an endless %s", async (type, waitMs) => {
  vi.useFakeTimers();
  const cancel = vi.fn();
  const response = new Response(new ReadableStream({ cancel }), ofType(type));
  const copy = readCopy(response);
  // Not awaited yet: once cloned, the source is cancelled only when both branches are, which takes
  // the timer.
  const closed = response.body?.cancel();
  await vi.advanceTimersByTimeAsync(waitMs);
  await closed;
  expect(await copy).toBeUndefined();
  expect(cancel).toHaveBeenCalled();
});

test("JSON on a slow line is waited for", async () => {
  vi.useFakeTimers();
  let stream!: ReadableStreamDefaultController<Uint8Array>;
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      stream = controller;
    },
  });
  const copy = readCopy(new Response(body, ofType("application/json")));
  // Twice the limit for other types; JSON gets no timer.
  await vi.advanceTimersByTimeAsync(20_000);
  stream.enqueue(new TextEncoder().encode('{"success":false}'));
  stream.close();
  expect(await copy).toBe('{"success":false}');
});
