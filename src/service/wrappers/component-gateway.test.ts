import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { clientWith, success } from "../gateway/client-for-tests";

const unparsed = { ret: ["BZQ_ERR::PARAM_PARSE_ERROR"] };

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

test("a page without a client gets one; later calls use whichever the page has", async () => {
  window.lib = undefined;
  const { config, request } = await import("./component-gateway");
  expect(window.lib!.gatx!.request).toBeTypeOf("function");

  const { gatx } = clientWith([success]);
  config("subDomain", "x");
  config({ prefix: "own" });
  expect(gatx.config).toMatchObject({ subDomain: "x", prefix: "own" });
  await expect(request({ api: "a" })).resolves.toMatchObject(success);

  window.lib!.gatx = undefined;
  config("subDomain", "y");
  await expect(request({ api: "a" })).rejects.toMatchObject({ api: "a", data: {}, retType: -1 });
});

test("what a bridge could not read is retried once over H5", async () => {
  const { request } = await import("./component-gateway");
  const client = {
    request: vi.fn((_, onSuccess) => onSuccess(unparsed)),
    H5Request: vi.fn((_, onSuccess) => onSuccess(unparsed)),
  };
  window.lib = Object.assign(window.lib ?? {}, { gatx: client });
  await expect(request({ api: "a" })).resolves.toBe(unparsed);
  expect([client.request.mock.calls.length, client.H5Request.mock.calls.length]).toEqual([1, 1]);
});
