import { afterEach, expect, test, vi } from "vitest";
import { bodyJson, readCopy } from "./request-contents";

afterEach(() => vi.useRealTimers());

test("a copy is read across chunks, and the page's response stays unread", async () => {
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
  expect(await readCopy(response)).toBeUndefined();
});

test("of a long text no more is read than a record could hold", async () => {
  let pulled = 0;
  const chunk = new TextEncoder().encode("x".repeat(100_000));
  const body = new ReadableStream({
    pull(stream) {
      if (++pulled > 50) stream.close();
      else stream.enqueue(chunk);
    },
  });
  const response = new Response(body);
  expect(await readCopy(response)).toBeUndefined();
  expect(pulled).toBeLessThan(20);
  expect((await response.text()).length).toBe(5_000_000);
});

test.each([
  ["text/event-stream", 0],
  ["application/octet-stream", 0],
  ["application/x-ndjson", 10_000],
])("the page can close an endless %s", async (type, waitMs) => {
  vi.useFakeTimers();
  const cancel = vi.fn();
  const response = new Response(new ReadableStream({ cancel }), { headers: { "content-type": type } });
  const copy = readCopy(response);
  const closed = response.body?.cancel();
  await vi.advanceTimersByTimeAsync(waitMs);
  await closed;
  expect(await copy).toBeUndefined();
  expect(cancel).toHaveBeenCalled();
});

test("a picture that is sent as bytes is not written out as numbers", () => {
  expect(bodyJson(new Uint8Array(1e7))).toBeUndefined();
  expect(bodyJson({ a: 1 })).toBe('{"a":1}');
});
