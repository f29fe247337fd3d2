import { expect, test, vi } from "vitest";
import { clientWith, success } from "../gateway/client-for-tests";

// A page's own global of this name makes no native engine.
window.callNative = () => {};

test("without a promise the callback gets the outcome; without either nothing is sent", async () => {
  const { request } = await import("./universal-gateway");
  const { send } = clientWith([success]);
  await expect(request({ api: "a" })).resolves.toMatchObject(success);
  const callback = vi.fn();
  expect(request({ api: "a" }, callback, undefined, false)).toBeUndefined();
  await vi.waitFor(() => expect(callback).toHaveBeenCalledWith(expect.objectContaining(success)));
  expect(request({ api: "a" }, undefined, undefined, false)).toBeUndefined();
  await request({ api: "a" });
  expect(send).toHaveBeenCalledTimes(3);
});

test("a web page with a global callNative uses and configures the page's client", async () => {
  const { config, request } = await import("./universal-gateway");
  const { gatx } = clientWith([success]);
  config("prefix", "own");
  expect(gatx.config.prefix).toBe("own");
  await expect(request({ api: "a" })).resolves.toMatchObject(success);
});
