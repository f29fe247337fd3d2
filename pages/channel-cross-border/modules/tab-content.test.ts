import { afterEach, expect, test, vi } from "vitest";
import { tabContent } from "./tab-content";

afterEach(() => void vi.unstubAllGlobals());

test("a page whose service repeats itself ends", async () => {
  const resultValue = { modules: [{ uuid: "a", fullName: "a" }], data: { a: {} }, hasMoreModules: "true" };
  const request = vi.fn(async () => ({ data: { resultValue } }));
  const onRequire = (_: string[], onLoad: (client: object) => void) => onLoad({ request });
  vi.stubGlobal("require", onRequire);
  vi.stubGlobal("vndq", { module: { fetchAll: async () => ({ a: {} }) } });
  const content = tabContent("//pages.lumeriaglobal.com/tab");
  await content.load();
  expect(content.status).toBe("partial");
  await content.load();
  expect([content.status, request.mock.calls.length]).toEqual(["complete", 2]);
});
