import { expect, test, vi } from "vitest";
import { fetchFallback } from "./fallback-file";
import type { WrapperParams } from "./types";

const host = "//answers.orvqcdn.com/gatx/";

/** The URL that is asked for a request's fallback. */
async function fallbackUrl(params: WrapperParams) {
  const fetchFile = vi.spyOn(window, "fetch").mockResolvedValue(new Response());
  await fetchFallback(params, () => {});
  return fetchFile.mock.lastCall![0];
}

test.each<[string, object, string]>([
  [
    "values sorted, empty ones left out",
    { size: 6, lang: "zh", q: "", w: undefined, z: 0 },
    "lang-zh_size-6_z-0",
  ],
  ["other characters unescaped", { a: "商 /b%2F&=", b: [1, 2] }, "a-商 /b%2F&=_b-1,2"],
  ["a query or fragment", { q: "a?b#c\\d" }, "q-a%3Fb%23c%5Cd"],
  ["a way to other files", { q: "x/../../y" }, "q-x%2F..%2F..%2Fy"],
  ["the same, disguised", { q: "x/.%2E/y" }, "q-x%2F.%2E%2Fy"],
  ["the same, with a tab that browsers drop", { q: "x/.\t./y" }, "q-x/.%09./y"],
  ["the same, with a blank that browsers drop", { q: "x/.. " }, "q-x%2F.. "],
  ["a key that leads to other files", { "../../x/y?": "1" }, "..%2F..%2Fx%2Fy%3F-1"],
  ["dots that lead nowhere", { q: "a/..b/v1.2" }, "q-a/..b/v1.2"],
])("the URL of a fallback file: %s", async (_, data, key) => {
  expect(await fallbackUrl({ api: "a.B", v: "2.0", data })).toBe(`${host}a.B_2.0/${key}`);
});

test("callers choose the keys that count and whether values are encoded", async () => {
  const data = { lang: "z/h", size: 6 };
  expect(await fallbackUrl({ api: "a", data, requiredParams: ["lang"] })).toBe(`${host}a_1.0/lang-z/h`);
  expect(await fallbackUrl({ api: "a", data, encodeParam: true })).toBe(`${host}a_1.0/lang-z%2Fh_size-6`);
  expect(await fallbackUrl({ api: "a", data: { "../x#": 1 }, encodeParam: true })).toBe(
    `${host}a_1.0/..%2Fx%23-1`,
  );
  expect(await fallbackUrl({ api: "a" })).toBe(`${host}a_1.0/`);
});
