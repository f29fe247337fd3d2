/*
 * Runs the pipeline on a bare page with the solution's modules seeded and two stubs defined
 * inline. The data stub and a hook it registers write to `trace`, which shows in what order the
 * steps ran. Holding one later script separates the early steps from the rest, and one tube that
 * has no code must not stop the others.
 */
import { expect, test } from "vitest";
import { marketplaceSolution, planCombos } from "../../../src/loader/api.ts";
import { startMarketplaceSolution } from "../../../src/loader/shell.ts";
import { engineModules } from "../../../src/pipeline/api.ts";
import { eventually, openMarketplace, requested } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();

const step = (name: string) => ({ package: `@orvq/tubes-vndq-ability-${name}`, entry: "tube/index" });
const ability = {
  plugins: [{ package: "@orvq/tubes-vndq-ability-error", entry: "plugin/index" }],
  tubes: [[step("env"), step("data")], step("missing"), step("hippalon-spm"), step("module-loader")],
};
/**
 * Both lists are passed through `realModules`, which takes out the stubs and the missing step, so
 * nothing is seeded or planned for them.
 */
const { opening, later } = engineModules(ability);

const gatewayStub = "@orvq/pcom-gatx/index";
const dataStepStub = "@orvq/tubes-vndq-ability-data/tube/index";
const realModules = (ids: string[]) =>
  ids.filter((id) => id !== gatewayStub && id !== dataStepStub && !id.includes("missing"));

/** A page that has its data at once, and brings the code of the later steps in deferred scripts. */
function openPipelinePage() {
  return openBarePage({
    waitUntil: "commit",
    clock: "paused",
    before: `Breezel = { isAvailable: false }; $ability = ${JSON.stringify(ability)}; trace = [];`,
    seed: [marketplaceSolution, ...realModules([...opening, ...later])],
    // The stubs are defined before the solution starts, so that it finds them instead of
    // requesting them. The deferred scripts come last and run after parsing.
    body: ({ seed }) => `<script>
      define("${gatewayStub}", function () {});
      define("${dataStepStub}", function () {
        return function () {
          this.hook("afterModuleLoader", () => trace.push("modules"));
          this.store.set("pageData", { pageInfo: { spma: "a", spmb: "b" }, modules: [] });
          trace.push("data");
        };
      });
      ${startMarketplaceSolution()}
      </script>
      ${planCombos(seed(realModules(later)), realModules(later)).scripts.map((url) => `<script defer src="${url}"></script>`)}`,
  });
}

test("gets the data before later code is there, fetches nothing twice, and does without what is missing", async () => {
  const releaseLaterCode = marketplace.faults.hold("ability-hippalon-spm");
  const page = await openPipelinePage();
  const trace = () => page.evaluate("window.trace");
  // The data step has finished although a later step's code is still held.
  await eventually(trace).toEqual(["data"]);
  releaseLaterCode();
  await eventually(trace).toEqual(["data", "modules"]);
  expect(await page.evaluate("vndq.store.get('pageSpm.pvSent')")).toBe(true);
  expect(requested(page, "ability-hippalon-spm")).toHaveLength(1);
  // A request for either stub would mean that its inline definition had been overlooked.
  expect(page.requestedUrls.filter((url) => /ability-data|pcom-gatx/.test(url))).toEqual([]);
  expect(page.errors).toEqual([]);
});
