import { expect, test, vi } from "vitest";
import { clientWith, success } from "../gateway/client-for-tests";

test("who doesn't want a promise hears by callback, or is not served", async () => {
  const { request } = await import("./universal-gateway");
  const { send } = clientWith([success]);
  await expect(request({ api: "a" })).resolves.toMatchObject(success);
  const heard = vi.fn();
  expect(request({ api: "a" }, heard, undefined, false)).toBeUndefined();
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith(expect.objectContaining(success)));
  expect(request({ api: "a" }, undefined, undefined, false)).toBeUndefined();
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(send).toHaveBeenCalledTimes(2);
});
