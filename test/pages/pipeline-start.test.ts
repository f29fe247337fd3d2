/*
 * Starts the engine in a browser page whose HTML is rendered here, with two modules defined inline
 * and the others taken from the marketplace. `ability` is turned into the ids of opening and later
 * modules, and `openPage` shares these out between the loader's seed, the inline definitions and
 * the deferred script tags. The finished HTML is served as the answer for /start, and the page's
 * requests are recorded from its first navigation on. The inline data step writes to the global
 * `trace`, from which the test reads the order of events.
 */
import { expect, test, vi } from "vitest";
import { combos } from "../../build/combos.ts";
import { renderPage } from "../../build/pages.ts";
import { engineModules } from "../../src/pipeline/engine/ability-modules.ts";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();

const solution = "@orvq/psolution-vndq-solution/index";
const step = (name: string) => ({ package: `@orvq/tubes-vndq-ability-${name}`, entry: "tube/index" });
const ability = {
  plugins: [{ package: "@orvq/tubes-vndq-ability-error", entry: "plugin/index" }],
  tubes: [[step("env"), step("data")], step("missing"), step("hippalon-spm"), step("module-loader")],
};
const { opening, later } = engineModules(ability);
/**
 * Both ids are defined in the page itself, so a request for either would mean that the loader had
 * passed over an existing definition.
 */
const standIns = ["@orvq/pcom-gatx/index", "@orvq/tubes-vndq-ability-data/tube/index"];

/** A page that has its data at once and brings the code of the later steps behind its start. */
async function openPage() {
  const manifest = await marketplace.content.manifest();
  // Ids without a manifest entry get neither a place in the seed nor a script tag, although
  // `$ability` still names their step.
  const published = (ids: string[]) =>
    ids.filter((id) => !standIns.includes(id) && manifest.modules.some((module) => module.id === id));
  const html = renderPage(
    {
      title: "Engine",
      about: "",
      host: "www.vendaro.com",
      path: "/start",
      html({ seed: makeSeed, scripts, inline }) {
        const seed = makeSeed([solution, ...published([...opening, ...later])]);
        return `<!doctype html><body>
          <script>Breezel = { isAvailable: false }; $ability = ${inline(ability)}; trace = [];</script>
          <script src="${scripts("rozadere")}"></script>
          <script>
            require.config(${inline(seed)});
            define("${standIns[0]}", function () {});
            define("${standIns[1]}", function () {
              return function () {
                this.hook("afterModuleLoader", () => trace.push("modules"));
                this.store.set("pageData", { pageInfo: { spma: "a", spmb: "b" }, modules: [] });
                trace.push("data");
              };
            });
            require(["${solution}"]);
          </script>
          ${combos(seed, published(later)).scripts.map((address) => `<script defer src="${address}"></script>`)}`;
      },
    },
    manifest,
  );
  marketplace.faults.set("www.vendaro.com/start", { answer: { status: 200, type: "html", body: html } });
  const page = await newPage();
  const requests: string[] = [];
  // Has to be attached before the navigation, or the first requests would be absent from the
  // counts.
  page.on("request", (request) => requests.push(request.url()));
  // Returning at commit lets the test look at `trace` while deferred scripts are still on their
  // way.
  await page.goto("http://www.vendaro.com/start", { waitUntil: "commit" });
  return { page, requests };
}

test("asks for the data before later code is there, fetches nothing twice, and does without what is missing", async () => {
  // The delay opens a window of two seconds in which `trace` is exactly ["data"]. Without it
  // "modules" could follow before the first poll, and that exact match would never succeed.
  marketplace.faults.set("ability-hippalon-spm", { delay: 2000 });
  const { page, requests } = await openPage();
  const trace = () => page.evaluate("window.trace");
  await vi.waitFor(async () => expect(await trace()).toEqual(["data"]), 10_000);
  await vi.waitFor(async () => expect(await trace()).toEqual(["data", "modules"]), 10_000);
  expect(await page.evaluate("vndq.store.get('pageSpm.pvSent')")).toBe(true);
  expect(requests.filter((address) => address.includes("ability-hippalon-spm"))).toHaveLength(1);
  expect(requests.filter((address) => /ability-data|pcom-gatx/.test(address))).toEqual([]);
  expect(page.errors).toEqual([]);
});
