/*
 * Tests the component cookies with a faked mini-app engine. Its globals must be on the window
 * before the import, because the runtime checks are constants that are set while modules load.
 */
import { expect, test, vi } from "vitest";

test("in the mini-app engine its own module stores the cookies", async () => {
  const module = { read: vi.fn(), write: vi.fn() };
  Object.assign(window, {
    callNative() {},
    __natyx_options__: { natyx: { config: { container: "rotemba" } } },
    __natyx_require__: () => module,
  });
  const { get, set } = await import("./component-cookie");
  // Both fields are filled to show that `data` is preferred to `value`.
  module.read.mockImplementation((_page, success) => success({ value: { a: "old" }, data: { a: "1" } }));
  await expect(get("a", "http://x/")).resolves.toBe("1");
  await expect(get("b")).resolves.toBe("");
  expect(module.read.mock.calls[0]![0]).toEqual({ url: "http://x/" });
  // From here on reads fail, and the reason must reach the caller unchanged.
  module.read.mockImplementation((_page, _success, failure) => failure("no"));
  await expect(get("a")).rejects.toBe("no");
  set({ name: "a", value: "2" });
  expect(module.write).toHaveBeenCalledWith({ a: "2", domain: location.hostname });
});
