import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import type { PageDocument } from "../shared/page-data";
import dataPlugin from "./data-plugin";
import firstScreenStep from "./first-screen-step";

const page = window as any;
const hooks = [
  "pageDataBeforeFirstScreen",
  "pageDataAfGetFirstScreenDataBfStore",
  "pageDataAfterFirstScreen",
] as const;

let tubeErrors: { code: string; data?: unknown[] }[];
const keepError = (event: Event) => tubeErrors.push((event as CustomEvent).detail);

beforeEach(() => {
  tubeErrors = [];
  window.addEventListener("pushTubeError", keepError);
  document.body.innerHTML = '<div id="root"></div>';
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(console, "debug").mockImplementation(() => {});
});

afterEach(() => {
  window.removeEventListener("pushTubeError", keepError);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  delete page.$mosaiko;
});

const screen = (title: string): PageDocument => ({
  pageInfo: { title, schemaVersion: "3" },
  pvuuid: "v1-x",
  modules: [{ uuid: "m1", fullName: "a" }],
  data: { m1: { items: [1] } },
  hasMoreModules: "false",
});

/** Runs plugin and step; gives the context and the hooks that fired. */
async function run(
  standIns: Parameters<typeof abilityContext>[0] = {},
  stored: Record<string, unknown> = {},
) {
  const context = abilityContext(standIns);
  const fired: [string, unknown][] = [];
  for (const name of hooks) context.hook(name, ({ params }) => fired.push([name, params]));
  for (const [path, value] of Object.entries(stored)) context.store.set(path, value);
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
  expect(context.store.get("pageData.pageInfo.title")).toBe(source);
  expect(fired.map(([name]) => name)).toEqual(hooks);
  expect(fired[2]![1]).toEqual({ isPrefetch: false, hasFailApp: false, prefetchType: undefined });
  expect(context.store.get("pageData")).toMatchObject({
    schemaVersion: "3",
    excludes: ["m1"],
    pvuuid: "v1-x",
  });
  expect(page.$mosaiko).toMatchObject({ title: source, __pvuuid: "v1-x" });
});

test.each<[string, any]>([
  ["is down", () => Promise.reject(new Error("down"))],
  ["answers nonsense", () => ({ ret: [], data: { resultValue: "<html>" } })],
  ["answers nothing", () => undefined],
])("when the service %s, the stored copy serves", async (_, broken) => {
  const jsonp = vi.fn(async () => ({ ...screen("copy"), gatxPrefetch: true }));
  const { context, fired } = await run({ gatx: broken, jsonp });
  expect(context.store.get("pageData.resultValue")).toMatchObject({ isBottomData: true });
  expect(context.store.get("pageData.resultValue")).not.toHaveProperty("gatxPrefetch");
  expect(context.store.get("pageData.modules")).toMatchObject([
    { index: 0, bottomStatus: { items: "screen-fe-bottom" } },
  ]);
  expect(fired).toHaveLength(3);
  expect(tubeErrors.map(({ code }) => code)).toEqual(["tubes_data-ability_jumbrelRequestBottom"]);
});

test.each<[string, any]>([
  ["can't be had", () => Promise.reject(new Error("gone"))],
  ["is nonsense", async () => ["x"]],
  ["is empty", async () => undefined],
])("when the stored copy %s too, the page stops with a notice", async (_, jsonp) => {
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
  let answer: ((answer: unknown) => void) | undefined;
  const context = abilityContext({
    gatx: () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  });
  const running = firstScreenStep.call(context, {});
  await vi.waitFor(() => expect(answer).toBeDefined());
  context.reset();
  answer!(gatx());
  await running;
  expect(context.store.get("pageData")).toBeUndefined();
});
