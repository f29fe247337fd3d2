/*
 * Tests the module loader in a browser: how it bundles requests, what it reports on the console,
 * how it copes with bad configuration, how it reads user agents and what it does to a page's
 * globals. The first tests use a ready page of the marketplace. The table of odd configurations
 * builds its own instead, from small modules that file adds to the served content and a page that
 * carries the configuration inline. Console messages and requests are gathered by listeners set
 * before the navigation, as earlier ones would be lost.
 */
import { expect, test } from "vitest";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();

test("a page's modules come in few requests, and a missing one is named", async () => {
  const page = await newPage();
  const requests: string[] = [];
  const said: string[] = [];
  page.on("request", (request) => requests.push(request.url().replace("http://g.orvqcdn.com/", "")));
  page.on("console", (message) => said.push(message.text()));
  await page.goto("http://www.vendaro.com/module-loader");
  await page.getByText("nowhere is missing, and the page goes on").waitFor();
  // The first request is the page itself. The rest are sorted because they may start in any order;
  // names joined after ?? share one request, as the four index.js files do here.
  expect(requests.slice(1).sort()).toEqual([
    "??rozadere/5.0.14/rozadere.js,page-seed/1.0.0/page-seed.js",
    expect.stringMatching(/^@orvq\/\?\?(pmod-[\w-]+\/[\d.]+\/index\.js,?){4}$/),
    "@orvq/pmod-loader-tour/1.0.0/??index.css",
    "@orvq/pmod-loader-tour/1.0.0/??nowhere.js",
  ]);
  expect(said.join("\n")).toMatch(
    /cyclic dependency.*\n.*404.*\n@orvq\/pmod-loader-tour\/nowhere is not loaded!/,
  );
  expect(await page.getByText("The hen has an egg.").isVisible()).toBe(true);
  // This width comes from the style sheet, so it shows that the CSS was applied as well as
  // fetched.
  expect(await page.locator("main").evaluate((main) => getComputedStyle(main).maxWidth)).toBe("1088px");

  await page.getByRole("button").click();
  await page.getByText("Here I am").waitFor();
  // The page and the four requests above make five, so this is what the click added: the late
  // module is fetched on demand.
  expect(requests.slice(5)).toEqual(["@orvq/pmod-late-guest/1.0.0/??index.js"]);
  expect(page.errors).toEqual([]);
});

test("for a developer each module comes alone", async () => {
  const page = await newPage();
  await page.goto("http://www.vendaro.com/module-loader?zvh_debugger=true");
  await page.getByText("Join the files again").waitFor();
  const files = await page.evaluate(() =>
    performance.getEntriesByType("resource").map(({ name }) => name.replace(/^.*@orvq\//, "")),
  );
  expect(files).toContain("pmod-egg/2.0.3/index.js");
  expect(files.filter((file) => file.includes("??"))).toHaveLength(1);
});

/**
 * Serves a module under the shop package. The factory is source text, set into the body of a
 * function that has require at hand, and the required ids go into the define call as JSON.
 */
const file = (name: string, factory: string, requires: string[] = []) => {
  marketplace.content.added.set(
    `@orvq/shop/1.0.0/${name}.js`,
    `define("@orvq/shop/${name}",${JSON.stringify(requires)},function(require){${factory}});`,
  );
};
const shop = `{ path: "//g.orvqcdn.com/@orvq/shop/1.0.0/", group: "lmr", ignorePackageNameInUri: true }`;
/**
 * This is source text, not an object. The first row of the table puts its nonsense behind the
 * first brace, so odd and none end up beside the shop among the packages.
 */
const seed = `packages: { "@orvq/shop": ${shop} }`;

// Each row gives a title, the configuration script, the ids to ask for, the expected answer and
// what the console must say. The pattern /^$/ demands silence.
test.each<[string, string, string, string[], RegExp]>([
  [
    "a seed with nonsense in it",
    `g_config = { loadedCss: [5, "@orvq/shop/head.css"], seed: { ${seed.replace("{", "{ odd: 5, none: null,")}, modules: { "@orvq/shop/good": { requires: [null, "./head.css"] } } } }`,
    "@orvq/shop/good",
    ["good"],
    /unusable 5.*unusable id null/s,
  ],
  [
    "a seed that is none",
    `g_config = { seed: "none" }`,
    "//g.orvqcdn.com/@orvq/shop/1.0.0/alone.js",
    ["alone"],
    /is no seed/,
  ],
  ["no configuration at all", "", "//g.orvqcdn.com/@orvq/shop/1.0.0/alone.js", ["alone"], /^$/],
  [
    "a combo with a missing file",
    `g_config = { seed: { ${seed} } }`,
    "@orvq/shop/good,@orvq/shop/gone",
    ["failed: @orvq/shop/gone"],
    /gone is not loaded! can not find module in uri: .*\?\?good\.js,gone\.js/,
  ],
  [
    "a module that throws",
    `g_config = { seed: { ${seed} } }`,
    "@orvq/shop/good,@orvq/shop/broken",
    ["failed: @orvq/shop/broken"],
    /init the following modules error/,
  ],
])("%s: the console says it, and the rest works", async (_, configuration, ids, expected, words) => {
  file("good", `return "good"`);
  file("later", `return require("./good") + " later"`, ["./good"]);
  file("broken", `throw new Error("broken")`);
  // This module names neither itself nor any requirement, so it can be asked for by its full
  // address when no package is configured.
  marketplace.content.added.set("@orvq/shop/1.0.0/alone.js", `define(function () { return "alone" })`);
  const page = await newPage();
  const said: string[] = [];
  page.on("console", (message) => said.push(message.text()));
  // The configuration stands before the loader's script, because g_config has to exist when the
  // loader starts.
  await page.route("http://www.vendaro.com/case", (route) =>
    route.fulfill({
      contentType: "text/html",
      body: `<!doctype html><link rel="icon" href="data:,"><script>${configuration}</script>
        <script src="//g.orvqcdn.com/??rozadere/5.0.14/rozadere.js,page-seed/1.0.0/page-seed.js"></script>`,
    }),
  );
  await page.goto("http://www.vendaro.com/case");
  // Success and failure both resolve the promise, so a failing module gives a readable answer
  // instead of a hanging test. The ids are passed as an argument, since the function runs in the
  // page and can't see the test's variables.
  const ask = (wanted: string) =>
    page.evaluate(
      (wanted) =>
        new Promise((resolve) => {
          const failed = (...modules: any[]) => resolve(modules.map(({ id }) => `failed: ${id}`));
          (window as any).require(wanted, (...values: unknown[]) => resolve(values), failed);
        }),
      wanted,
    );
  expect(await ask(ids)).toEqual(expected);
  expect(said.join("\n")).toMatch(words);
  // An error thrown in a module may reach the page's error list a little later than the answer,
  // hence the polling.
  await expect.poll(() => page.errors).toEqual(ids.includes("broken") ? ["broken"] : []);

  // Configured at run time, the package also works for the rows that had no seed. Loading "later"
  // pulls in "./good", so the loader has to be intact after whatever went wrong before.
  await page.evaluate((shop) => (window as any).require.config("packages", { "@orvq/shop": shop }), {
    path: "//g.orvqcdn.com/@orvq/shop/1.0.0/",
    ignorePackageNameInUri: true,
  });
  expect(await ask("@orvq/shop/later")).toEqual(["good later"]);
});

test.each<[string, object, string]>([
  [
    "AppleWebKit/537.36.2 (KHTML, like Gecko) Safari/9",
    { webkit: 537.362, gecko: 0.1 },
    "mui/light-dom/touch",
  ],
  ["(X11; rv:109.0) Gecko/20100101 Firefox/115.0", { gecko: 109 }, "mui/light-dom/touch"],
  [
    "(Windows NT 6.3; Trident/7.0; rv:11.0) like Gecko",
    { trident: 7, gecko: 11, ie: 11, ieMode: 11 },
    "mui/light-dom/touch",
  ],
  ["(compatible; MSIE 9.0; Windows NT 6.1)", { trident: 1, ie: 9, ieMode: 9 }, "mui/dom/index"],
])("a browser that names itself %s", async (name, flags, touchModule) => {
  const page = await newPage({ userAgent: `Mozilla/5.0 ${name}` });
  await page.goto("http://www.vendaro.com/module-loader");
  const result = await page.evaluate(() => {
    const { Loader, getModule } = (window as any).rozadere;
    const { webkit, trident, gecko, ie, ieMode, isCssLoaded } = Loader.Utils;
    // Reading the sheet throws, as it does for a style sheet from another origin. The two security
    // errors count as loaded, while InvalidAccessError does not.
    const rules = ["SecurityError", "NS_ERROR_DOM_SECURITY_ERR", "InvalidAccessError"].map((error) =>
      isCssLoaded({
        get sheet() {
          throw { name: error };
        },
      }),
    );
    return {
      flags: { webkit, trident, gecko, ie, ieMode },
      alias: getModule("mui/light-dom/touch").getAlias(),
      rules,
    };
  });
  // Flags that the browser lacks come back undefined, which toEqual treats like absent keys, so a
  // row lists just those that are set. In 537.36.2 the second dot is dropped, giving 537.362.
  expect(result).toEqual({ flags, alias: [touchModule], rules: [true, true, false] });
});

test("the page's own globals", async () => {
  const page = await newPage();
  await page.goto("http://www.vendaro.com/nothing-here");
  const address = "http://g.orvqcdn.com/rozadere/5.0.14/rozadere.js";
  const result = await page.evaluate(async (src) => {
    const page = window as any;
    const load = () =>
      new Promise((onload) =>
        document.head.append(Object.assign(document.createElement("script"), { src, onload })),
      );
    // The page's own require has to be there before the loader arrives, so that noConflict has
    // something to give back. There is no define of its own, which is why that ends up undefined.
    page.require = "the page's own";
    await load();
    const { rozadere } = page;
    const installed = [
      page.TESSEL === rozadere,
      typeof page.define.amd,
      page.require("x"),
      rozadere.config("base"),
    ];
    rozadere.noAMDFlag();
    installed.push(page.define.amd);
    rozadere.noConflict();
    installed.push(page.require, page.define);
    // With another TESSEL in place, a second load must leave it alone and still install rozadere.
    page.TESSEL = { another: "framework" };
    await load();
    return [...installed, page.TESSEL, page.rozadere.version];
  }, address);
  expect(result).toEqual([
    true,
    "object",
    undefined,
    "http://g.orvqcdn.com/rozadere/5.0.14/",
    null,
    "the page's own",
    undefined,
    { another: "framework" },
    "5.0.14",
  ]);
});
