/*
 * Tests the rozadere loader in whole pages and in bare ones: how it bundles files into combos,
 * which module it blames when something is missing or broken, and which globals it installs and
 * gives back. Bare pages get a configuration first, then the loader and its seed script. Modules
 * are written into the marketplace's content beforehand, and their exports or failed ids come back
 * through a promise. One test plans combos in Node without a page, and one follows a redirect loop
 * of another script.
 */
import { expect, test } from "vitest";
import { redirect } from "../../../devserver/server/api.ts";
import { planCombos } from "../../../src/loader/api.ts";
import { eventually, openMarketplace, requested, type TestPage } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();
const cdn = "http://g.orvqcdn.com/";

const cdnRequests = ({ requestedUrls }: TestPage) =>
  requestedUrls.filter((url) => url.startsWith(cdn)).map((url) => url.slice(cdn.length));

test("a page's modules come in few requests, and a missing one is named", async () => {
  const page = await openPage("http://www.vendaro.com/module-loader");
  await page.getByText("nowhere is missing, and the page goes on").waitFor();
  // Sorted, because the order of arrival may vary. "?" sorts before "@" and before letters, which
  // explains the order of the list.
  expect(cdnRequests(page).sort()).toEqual([
    "??rozadere/5.0.14/rozadere.js,page-seed/1.0.0/page-seed.js",
    expect.stringMatching(/^@orvq\/\?\?(pmod-[\w-]+\/[\d.]+\/index\.js,?){4}$/),
    "@orvq/pmod-loader-tour/1.0.0/??index.css",
    "@orvq/pmod-loader-tour/1.0.0/??nowhere.js",
  ]);
  // The dot doesn't match a line break, so these have to be three consecutive lines: the cycle,
  // the 404 and the module it cost.
  expect(page.logs.join("\n")).toMatch(
    /cyclic dependency.*\n.*404.*\n@orvq\/pmod-loader-tour\/nowhere is not loaded!/,
  );
  expect(await page.getByText("The hen has an egg.").isVisible()).toBe(true);
  expect(await page.locator("main").evaluate((main) => getComputedStyle(main).maxWidth)).toBe("1088px");

  await page.getByRole("button").click();
  await page.getByText("Here I am").waitFor();
  // The first four requests are those listed above; the click adds only the guest.
  expect(cdnRequests(page).slice(4)).toEqual(["@orvq/pmod-late-guest/1.0.0/??index.js"]);
  expect(page.errors).toEqual([]);
});

test("for a developer each module comes alone", async () => {
  const page = await openPage("http://www.vendaro.com/module-loader?zvh_debugger=true");
  await page.getByText("Join the files again").waitFor();
  const files = page.requestedUrls.map((url) => url.replace(/^.*@orvq\//, ""));
  expect(files).toContain("pmod-egg/2.0.3/index.js");
  expect(files.filter((file) => file.includes("??"))).toHaveLength(1);
});

const publish = (name: string, factory: string, requires: string[] = []) => {
  marketplace.content.added.set(
    `@orvq/shop/1.0.0/${name}.js`,
    `define("@orvq/shop/${name}",${JSON.stringify(requires)},function(require){${factory}});`,
  );
};
/**
 * Source text and not an object, because it is pasted into the script that sets g_config.
 */
const shop = `{ path: "//g.orvqcdn.com/@orvq/shop/1.0.0/", group: "lmr", ignorePackageNameInUri: true }`;
const seed = `packages: { "@orvq/shop": ${shop} }`;

/**
 * `before` is the script text that sets g_config; it has to run ahead of the loader and the seed
 * script.
 */
const openLoaderPage = (before: string) => openBarePage({ before, scripts: ["rozadere", "page-seed"] });

/** The exports of modules, or the failed ones. */
const load = (page: TestPage, ids: string) =>
  page.evaluate(
    (ids) =>
      new Promise((resolve) => {
        // Both outcomes resolve, so a test can compare them. If the page has no require, neither
        // callback runs and the test ends by its timeout.
        window.require?.(
          ids,
          (...exports) => resolve(exports),
          (...failed) => resolve(failed.map(({ id }) => `failed: ${id}`)),
        );
      }),
    ids,
  );

test("a further id of a module loads with a seed that a server sends, and is the same instance", async () => {
  const cookiePackage = shop.replace("shop/1.0.0", "pcom-cookie/1.0.1");
  const page = await openLoaderPage(
    `g_config = { seed: { packages: { "@orvq/pcom-cookie": ${cookiePackage} } } }`,
  );
  await load(page, "@orvq/pcom-cookie/index-es6");
  // The check for `own` matters: two missing exports would be equal as well.
  const isSame = await page.evaluate(
    (ids) =>
      new Promise((resolve) => window.require?.(ids, (own, further) => resolve(own && own === further))),
    "@orvq/pcom-cookie/index,@orvq/pcom-cookie/index-es6",
  );
  expect(isSame).toBe(true);
  // After the two requests of the page's start there is a single one, so the module's own id
  // needed no file of its own.
  expect(cdnRequests(page).slice(2)).toEqual(["@orvq/pcom-cookie/1.0.1/??index-es6.js"]);
});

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
])("%s: it is logged, and the rest works", async (_, configuration, ids, expected, message) => {
  publish("good", `return "good"`);
  publish("later", `return require("./good") + " later"`, ["./good"]);
  publish("broken", `throw new Error("broken")`);
  // Defined without an id and loaded by its full address, so it needs no package settings.
  marketplace.content.added.set("@orvq/shop/1.0.0/alone.js", `define(function () { return "alone" })`);
  const page = await openLoaderPage(configuration);
  expect(await load(page, ids)).toEqual(expected);
  expect(page.logs.join("\n")).toMatch(message);
  // The module's exception also reaches the page as an uncaught error, perhaps after the callback,
  // so it is polled for.
  await eventually(() => page.errors).toEqual(ids.includes("broken") ? ["broken"] : []);

  // Some rows have no usable package settings, so they are given here, at run time. Loading
  // "later" then shows that the loader still resolves "./good" after the trouble.
  await page.evaluate((shop) => window.require?.config("packages", { "@orvq/shop": shop }), {
    path: "//g.orvqcdn.com/@orvq/shop/1.0.0/",
    ignorePackageNameInUri: true,
  });
  expect(await load(page, "@orvq/shop/later")).toEqual(["good later"]);
});

test.each([
  ["a file that can't be parsed", () => publish("bad", "}{")],
  ["a combo that is a 404", () => marketplace.faults.set("bad.js", { response: { status: 404 } })],
])("%s costs only the broken module", async (_, breakIt) => {
  for (const name of ["first", "bad", "last"]) publish(name, `return "${name}"`);
  // Has to follow the loop, which would otherwise overwrite the unparsable file with a good one.
  breakIt();
  const page = await openLoaderPage(`g_config = { seed: { ${seed} } }`);
  // All three are asked for together, yet only the bad one is reported. The fault for bad.js also
  // hits any combo that contains it.
  expect(await load(page, "@orvq/shop/first,@orvq/shop/bad,@orvq/shop/last")).toEqual([
    "failed: @orvq/shop/bad",
  ]);
  expect(await load(page, "@orvq/shop/first,@orvq/shop/last")).toEqual(["first", "last"]);
});

test("code that is worth a retry comes past a hanging combo, with a style sheet that was lost once", async () => {
  publish("card", `return require("./text")`, ["./text", "./card.css"]);
  publish("text", `return "text"`);
  marketplace.content.added.set("@orvq/shop/1.0.0/card.css", "body { margin: 7px }");
  // Never released, so the code can only arrive by another request.
  marketplace.faults.hold("card.js,text.js");
  marketplace.faults.set("card.css", { response: { status: 503 }, times: 1 });
  // Names the dependencies in the seed, so that card.js and text.js are asked for together, in the
  // combo that hangs.
  const modules = `modules: { "@orvq/shop/card": { requires: ["./text", "./card.css"] } }`;
  const page = await openLoaderPage(`g_config = { seed: { ${seed}, ${modules} } }`);
  // There is no error callback: a failure would leave the promise open and end in a timeout.
  const card = page.evaluate(
    () => new Promise((success) => window.require?.("@orvq/shop/card", { success, retry: "once" })),
  );
  expect(await card).toBe("text");
  expect(await page.evaluate(() => getComputedStyle(document.body).margin)).toBe("7px");
});

test("a loader works in Node, without a document", () => {
  const seed = { packages: { a: { base: "//cdn/" } }, requires: { "a/top": ["./leaf"] } };
  // "./leaf" resolves against "a/top" to "a/leaf" and comes first, as top needs it. Without
  // ignorePackageNameInUri the package name is added to the base, giving "//cdn/a/".
  expect(planCombos(seed, ["a/top"]).scripts).toEqual(["//cdn/a/??leaf.js,top.js"]);
});

// Each row has a browser name, the flags read from it and the module that the touch id leads to.
// Version dots after the first are dropped: 537.36.2 becomes 537.362. A bare "like Gecko" counts
// as 0.1, while rv:11.0 gives 11.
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
  const page = await openBarePage({ userAgent: `Mozilla/5.0 ${name}`, scripts: ["rozadere"] });
  const result = await page.evaluate(() => {
    const { Loader, getModule } = window.rozadere!;
    const { webkit, trident, gecko, ie, ieMode, isCssLoaded } = Loader.Utils;
    const rules = ["SecurityError", "NS_ERROR_DOM_SECURITY_ERR", "InvalidAccessError"].map((error) =>
      isCssLoaded({
        // Imitates a style sheet that the browser refuses to show. A security error means that the
        // sheet is there but belongs to another origin, so it counts as loaded; any other error
        // doesn't.
        get sheet(): never {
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
  // toEqual ignores undefined properties, so a row lists only the flags that are set.
  expect(result).toEqual({ flags, alias: [touchModule], rules: [true, true, false] });
});

test("the loader's globals, and those that the page had", async () => {
  const page = await openBarePage({ before: `require = "the page's own"`, scripts: ["rozadere"] });
  const installed = `[TESSEL === rozadere, define.amd, require("x"), rozadere.config("base")]`;
  expect(await page.evaluate(installed)).toEqual([
    true,
    {},
    undefined,
    expect.stringContaining(`${cdn}rozadere/5.0.14/`),
  ]);
  expect(await page.evaluate("rozadere.noAMDFlag(), define.amd")).toBe(null);
  // The page had its own require but no define, so the latter goes back to undefined.
  expect(await page.evaluate("rozadere.noConflict(), [require, define]")).toEqual([
    "the page's own",
    undefined,
  ]);

  await page.evaluate(`TESSEL = { another: "framework" }`);
  // Runs the loader a second time, now that TESSEL belongs to someone else, whose object it must
  // not replace.
  await page.addScriptTag({ url: `${cdn}rozadere/5.0.14/rozadere.js` });
  expect(await page.evaluate("[TESSEL, rozadere.version]")).toEqual([{ another: "framework" }, "5.0.14"]);
});

test("a jump service that sends Safari back without the token doesn't cost the visitor the page", async () => {
  const url = "https://pages.lumeria.com/bare";
  // Every jump leads straight back to the same address, so only the script's own limit ends the
  // loop.
  marketplace.faults.set("/jump?target=", { response: redirect(url) });
  const page = await openBarePage({
    url,
    scripts: ["safari-jump"],
    body: "<p>here</p>",
    device: "iphone",
    waitUntil: "commit",
  });
  await eventually(() => requested(page, "/jump?target=").length).toBe(5);
  await page.getByText("here").waitFor();
  await page.waitForLoadState();
  // Counted again once the page has loaded, to rule out a sixth jump after the poll was content.
  expect(requested(page, "/jump?target=")).toHaveLength(5);
});
