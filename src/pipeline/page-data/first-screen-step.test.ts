import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageDocument } from "../../pagedata/api";
import { abilityContext, type Stubs } from "../engine/ability-context-for-tests";
import dataPlugin from "../entries/marketplace/data-plugin";
import firstScreenStep from "../entries/marketplace/data-step";

const hooks = [
  "pageDataBeforeFirstScreen",
  "pageDataAfGetFirstScreenDataBfStore",
  "pageDataAfterFirstScreen",
] as const;

let tubeErrors: { code: string; data?: unknown[] }[];
const collectError = ({ detail }: WindowEventMap["pushTubeError"]) => tubeErrors.push(detail);

beforeEach(() => {
  tubeErrors = [];
  window.addEventListener("pushTubeError", collectError);
  document.body.innerHTML = '<div id="root"></div>';
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(console, "debug").mockImplementation(() => {});
});

afterEach(() => {
  window.removeEventListener("pushTubeError", collectError);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  delete window.$mosaiko;
});

const screen = (title: string): PageDocument => ({
  pageInfo: { title, schemaVersion: "3" },
  pvuuid: "v1-x",
  modules: [{ uuid: "m1", fullName: "a" }],
  data: { m1: { items: [1] } },
  hasMoreModules: "false",
});

/** Runs plugin and step; returns the context and the hooks that fired. */
async function run(
  stubs: Stubs = {},
  stored: { "ssr.data"?: PageDocument; "prender.data"?: PageDocument } = {},
) {
  const context = abilityContext(stubs);
  const fired: [string, unknown][] = [];
  for (const name of hooks) context.hook(name, ({ params }) => fired.push([name, params]));
  for (const path of ["ssr.data", "prender.data"] as const) {
    const value = stored[path];
    if (value) context.store.set(path, value);
  }
  const suspended = vi.spyOn(context, "suspend");
  dataPlugin.call(context, {});
  await firstScreenStep.call(context, {});
  return { context, fired, suspended };
}

const gatx = () => ({ ret: ["SUCCESS::"], data: { resultValue: screen("service") } });

test.each([
  ["static", { "ssr.data": screen("server"), "prender.data": screen("snapshot") }],
  ["server", { "ssr.data": screen("server"), "prender.data": screen("snapshot") }],
  ["snapshot", { "prender.data": screen("snapshot") }],
  ["service", {}],
])("the first screen comes from the first source that has it: %s", async (source, stored) => {
  if (source === "static") vi.stubGlobal("static_data", screen("static"));
  const { context, fired } = await run({ gatx }, stored);
  expect(context.store.get("pageData.pageInfo")?.title).toBe(source);
  expect(fired.map(([name]) => name)).toEqual(hooks);
  expect(fired[2]![1]).toEqual({ isPrefetch: false, hasFailApp: false, prefetchType: undefined });
  expect(context.store.get("pageData")).toMatchObject({
    schemaVersion: "3",
    excludes: ["m1"],
    pvuuid: "v1-x",
  });
  expect(window.$mosaiko).toMatchObject({ title: source, __pvuuid: "v1-x" });
});

test.each<[string, Stubs["gatx"]]>([
  ["is down", () => Promise.reject(new Error("down"))],
  ["sends nonsense", () => ({ ret: [], data: { resultValue: "<html>" } })],
  ["sends an empty document", () => ({ ret: [], data: { resultValue: {} } })],
  ["sends modules that are no array", () => ({ ret: [], data: { resultValue: { modules: "x" } } })],
  ["sends nothing", () => undefined],
])("when the service %s, the fallback document serves", async (_, broken) => {
  const jsonp = vi.fn(async () => ({ ...screen("fallback"), gatxPrefetch: true }));
  const { context, fired } = await run({ gatx: broken, jsonp });
  expect(context.store.get("pageData.resultValue")).toMatchObject({ isBottomData: true });
  expect(context.store.get("pageData.resultValue")).not.toHaveProperty("gatxPrefetch");
  expect(context.store.get("pageData.modules")).toMatchObject([
    { index: 0, bottomStatus: { items: "screen-fe-bottom" } },
  ]);
  expect(fired).toHaveLength(3);
  expect(tubeErrors.map(({ code }) => code)).toEqual(["tubes_data-ability_jumbrelRequestBottom"]);
});

test.each<[string, Stubs["jsonp"]]>([
  ["can't be had", () => Promise.reject(new Error("gone"))],
  ["is nonsense", async () => ["x"]],
  ["has no modules", async () => ({ pageInfo: {}, modules: 7 })],
  ["is empty", async () => undefined],
])("when the fallback document %s too, the page stops with a notice", async (_, jsonp) => {
  const { context, fired, suspended } = await run({ gatx: () => Promise.reject(new Error("down")), jsonp });
  expect(document.getElementById("root")!.textContent).toContain("服务竟然出错了");
  expect(fired.map(([name]) => name)).toEqual(hooks.slice(0, 1));
  expect(suspended).toHaveBeenCalledOnce();
  expect(context.store.get("pageData.modules")).toEqual([]);
  expect(tubeErrors.map(({ code }) => code)).toEqual([
    "tubes_data-ability_jumbrelRequestBottom",
    "tubes_data-ability_fetchScreenDataError",
  ]);
});

test("a page that starts over while its data is on the way forgets what then comes", async () => {
  let respond: ((response: unknown) => void) | undefined;
  const context = abilityContext({
    gatx: () =>
      new Promise((resolve) => {
        respond = resolve;
      }),
  });
  const running = firstScreenStep.call(context, {});
  await vi.waitFor(() => expect(respond).toBeDefined());
  context.reset();
  respond!(gatx());
  await running;
  expect(context.store.get("pageData")).toBeUndefined();
});

test("a step that throws ends in the notice", async () => {
  vi.stubGlobal("lib", { gatx: { middlewares: {} } });
  const { suspended } = await run({ gatx });
  expect(document.getElementById("root")?.textContent).toContain("服务竟然出错了");
  expect(suspended).toHaveBeenCalledOnce();
});
