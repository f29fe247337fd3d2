/*
 * Renders the campaign's first screen through four kinds of pipeline and checks that one bad
 * module doesn't spoil the rest. A helper damages a fresh screen in three ways, renders it and
 * returns the markup. The marketplace is started once for all tests, and has to be up before the
 * first rendering because the module files come from it.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { ability as crossBorderAbility } from "../../../pages/channel-cross-border/ability.ts";
import { ability as marketplaceAbility } from "../../../pages/channel-marketplace/ability.ts";
import { mallSolution, marketplaceSolution } from "../../../src/loader/api.ts";
import { Marketplace } from "../../marketplace.ts";
import { screenDocument } from "../page-data/documents.ts";
import { type Pipeline, renderOnServer } from "./server-renderer.ts";

const marketplace = new Marketplace();
beforeAll(() => marketplace.start());
afterAll(() => marketplace.stop());

const pipelines: Pipeline[] = [
  { kind: "pipeline", solution: marketplaceSolution, ability: marketplaceAbility },
  { kind: "older-pipeline", solution: marketplaceSolution, ability: marketplaceAbility },
  { kind: "cross-border", solution: mallSolution, ability: crossBorderAbility },
  { kind: "older-cross-border", solution: mallSolution, ability: crossBorderAbility },
];

/** The campaign's first screen, with a notice that throws, a module that doesn't exist, and a slot left to the page. */
async function render(pipeline: Pipeline, query = "") {
  const screen = (await screenDocument({ device: "phone", excludes: [] }))!;
  // Picks the second and fourth modules by position, so a new order in the campaign's fixture
  // changes what is damaged here.
  const [, notice, , categories] = screen.modules ?? [];
  // Items of null instead of a list are what makes the notice throw.
  Object.assign(screen.data ?? {}, { [String(notice?.uuid)]: { items: null } });
  screen.modules?.push({ uuid: "x", fullName: "@orvq/pmod-unknown" });
  screen.failApp = [`${categories?.uuid}.items`];
  // Taken after the damage and compared after the rendering: the pipeline writes into its data,
  // and must do so on a copy, not on the caller's screen.
  const before = structuredClone(screen);
  const markup = await renderOnServer(marketplace, pipeline, screen, {
    url: `https://a.test/${query}`,
    device: "phone",
  });
  expect(screen).toEqual(before);
  return markup;
}

test.each(pipelines)("$kind: a module that fails on the server costs only itself", async (pipeline) => {
  // Silences the expected error of the notice and records the calls for the check below.
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  const markup = await render(pipeline);
  expect(markup).toMatch(/^<div id="recyclerview".*暖冬食集.*满99元可用.*今日必抢.*赣南脐橙/);
  // Neither the notice that threw nor the slot that `failApp` names may leave markup behind.
  expect(markup).not.toMatch(/公告|pmod-category-links/);
  // Errors of modules are fine; only those logged with "[vndq]" as first argument count as a
  // failed ability.
  expect(
    logged.mock.calls.filter(([first]) => first === "[vndq]"),
    "no ability fails",
  ).toEqual([]);
  logged.mockRestore();
});

test("a developer can ask the marketplace's pages for a module's error", async () => {
  // With this query the error is not swallowed, and its message mentions the null items. The first
  // pipeline is one of the marketplace's.
  await expect(render(pipelines[0]!, "?ssrThrowError=true")).rejects.toThrow("null");
});
