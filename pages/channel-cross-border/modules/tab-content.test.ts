import { afterEach, expect, test, vi } from "vitest";
import { tabContent } from "./tab-content";

afterEach(() => void vi.unstubAllGlobals());

/** A tab whose service answers the screens that leave out the given ids. All of them say that more follows. */
function openTab(url: string, respond: (excludes: string) => string[]) {
  const request = vi.fn(async ({ data }: { data: { excludes?: string } }) => {
    const ids = respond(data.excludes ?? "");
    const modules = ids.map((uuid) => ({ uuid, fullName: "floor" }));
    const resultValue = {
      modules,
      data: Object.fromEntries(ids.map((id) => [id, {}])),
      hasMoreModules: "true",
    };
    return { data: { resultValue } };
  });
  vi.stubGlobal("require", (_: string[], onLoad: (client: object) => void) => onLoad({ request }));
  vi.stubGlobal("vndq", { module: { fetchAll: async () => ({ floor: {} }) } });
  return { content: tabContent(url), request };
}

test("a further screen leaves out the floors of all earlier ones", async () => {
  const all = ["a", "b", "c", "d"];
  const { content } = openTab("//pages.lumeriaglobal.com/long", (excludes) =>
    all.filter((id) => !excludes.split(";").includes(id)).slice(0, 1),
  );
  for (const _ of all) await content.load();
  expect(content.rows?.bodyModList.map(({ rowId }) => rowId)).toEqual(["a-0", "b-0", "c-0", "d-0"]);
});

test("a tab goes on after an empty screen, and ends after three in a row", async () => {
  const screens = [["a"], [], ["b"], ["b"], [], ["a"], ["c"]];
  const { content, request } = openTab("//pages.lumeriaglobal.com/gaps", () => screens.shift() ?? []);
  while (content.status !== "complete") await content.load();
  expect(request).toHaveBeenCalledTimes(6);
  expect(content.rows?.bodyModList).toHaveLength(2);
});
