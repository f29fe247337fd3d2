/*
 * Drives the content and the view of a channel tab against a stubbed service and module loader.
 * openTab installs both stubs as globals, so it has to come before the first load or render.
 * Contents are kept by URL beyond a single test, so each test uses a URL of its own.
 */
import { afterEach, expect, test, vi } from "vitest";
import { h, render } from "../../../src/platform/components";
import { tabContent } from "./tab-content";
import { TabPage } from "./tab-page";

afterEach(() => void vi.unstubAllGlobals());

/** A tab whose service answers the screens that leave out the given ids. All of them say that more follows. */
function openTab(url: string, respond: (excludes: string) => string[] | Promise<string[]>) {
  const request = vi.fn(async ({ data }: { data: { excludes?: string } }) => {
    // The first request has no excludes, which arrives here as an empty string.
    const ids = await respond(data.excludes ?? "");
    const modules = ids.map((uuid) => ({ uuid, fullName: "floor" }));
    const resultValue = {
      modules,
      data: Object.fromEntries(ids.map((id) => [id, {}])),
      hasMoreModules: "true",
    };
    return { data: { resultValue } };
  });
  // Hands over the client at once, whichever modules are asked for.
  vi.stubGlobal("require", (_: string[], onLoad: (client: object) => void) => onLoad({ request }));
  // Code for the one name that all the floors share, so no floor lacks its code.
  vi.stubGlobal("vndq", { module: { fetchAll: async () => ({ floor: {} }) } });
  return { content: tabContent(url), request };
}

test("a further screen leaves out the floors of all earlier ones", async () => {
  const all = ["a", "b", "c", "d"];
  // One new floor per request: the first leaves nothing out and gets a, the second sends "a" and
  // gets b, the third sends "a;b" and gets c.
  const { content } = openTab("//pages.lumeriaglobal.com/long", (excludes) =>
    all.filter((id) => !excludes.split(";").includes(id)).slice(0, 1),
  );
  for (const _ of all) await content.load();
  expect(content.rows?.bodyModList.map(({ rowId }) => rowId)).toEqual(["a-0", "b-0", "c-0", "d-0"]);
});

test("a tab goes on after an empty screen, and ends after three in a row", async () => {
  // A screen that repeats known floors counts as empty too. The gap after a is ended by b; then b,
  // nothing and a bring no new floor, which makes three in a row, so the sixth request is the last
  // and c is not asked for.
  const screens = [["a"], [], ["b"], ["b"], [], ["a"], ["c"]];
  const { content, request } = openTab("//pages.lumeriaglobal.com/gaps", () => screens.shift() ?? []);
  while (content.status !== "complete") await content.load();
  expect(request).toHaveBeenCalledTimes(6);
  expect(content.rows?.bodyModList).toHaveLength(2);
});

test("a tab that is laid out anew while its floors are on their way shows that they have come", async () => {
  // Replaced right below, as a promise runs its executor synchronously. The test then decides when
  // the response arrives.
  let respond = (_ids: string[]) => {};
  const response = new Promise<string[]>((resolve) => {
    respond = resolve;
  });
  const url = "//pages.lumeriaglobal.com/folded";
  const { request } = openTab(url, () => response);
  const root = document.createElement("div");
  render(h(TabPage, { url }), root);
  // The first view must go while the request is under way, or the case isn't covered.
  await expect.poll(() => request.mock.calls.length).toBe(1);
  render(null, root);
  // The content's load() returns at once here, as its status is still "loading". The response
  // reaches this second view through the content that both views share.
  render(h(TabPage, { url }), root);
  respond(["a"]);
  await expect.poll(() => root.textContent).toBe("");
  render(null, root);
});

test("a tab that has failed is asked for again when it is chosen again", async () => {
  let isDown = true;
  const url = "//pages.lumeriaglobal.com/failed";
  const { content } = openTab(url, async () => {
    if (isDown) throw new Error("down");
    return ["a"];
  });
  const root = document.createElement("div");
  render(h(TabPage, { url }), root);
  await expect.poll(() => root.textContent).toBe("加载失败，点击重试");
  // Choosing the tab again calls open(), which retries the feed. The failed request left no screen
  // behind, so the floors are requested afresh.
  isDown = false;
  render(null, root);
  render(h(TabPage, { url }), root);
  await expect.poll(() => root.textContent).toBe("");
  // This is the object that TabPage used, as both got it by the same URL.
  expect(content.rows?.bodyModList).toHaveLength(1);
  render(null, root);
});
