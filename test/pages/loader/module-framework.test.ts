/*
 * Runs the TESSEL framework in a browser, alone, on top of the rozadere loader and with its AMD
 * shim, and looks at the modules it hands over and the requests it makes. Most module files are
 * made up on the spot: they are served from a route, the page is told where their package lies,
 * and a call inside the page turns the callbacks of the framework into a promise. Held or failing
 * answers and a paused clock put late, lost and timed-out files into a fixed order.
 */
import { describe, expect, test } from "vitest";
import { script } from "../../../devserver/server/api.ts";
import { frameworkScripts } from "../../../pages/mall/shell/parts.ts";
import { eventually, openMarketplace, requested, type TestPage } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();

/** Serves files below //files.lumeria.com/x/, singly or as combos; the package `x` lies there. */
function serve(files: Record<string, string>) {
  marketplace.addRoute({
    host: "files.lumeria.com",
    path: "/x/*",
    handle({ url }) {
      // A combo "/x/??a.js,b.js" has the search "??a.js,b.js" and gives a.js and b.js; for the
      // single "/x/a.js" the three characters "/x/" are cut off.
      const names = url.search.startsWith("??") ? url.search.slice(2).split(",") : [url.pathname.slice(3)];
      // An unknown name adds empty text instead of an error, so "x/missing" arrives but defines
      // nothing.
      return script(names.map((name) => files[name.replace(".js", "")] ?? "").join("\n"));
    },
  });
}
/**
 * The base already ends in the package's directory, so "x/a" lies at base plus "a.js", without a
 * second "x".
 */
const configure = `TESSEL.config({ combine: true, packages: { x: { base: "//files.lumeria.com/x/", ignorePackageNameInUri: true } } });`;
/**
 * Failure resolves too, with the ids of the failed modules, so that a test can compare it like a
 * value. `read` is source text that runs in the page: functions don't survive the way back to
 * Node, so callers ask for their typeof there. A wrong first argument shows as false.
 */
const use = (page: TestPage, ids: string, read = "values") =>
  page.evaluate(`new Promise((resolve) => TESSEL.use(${JSON.stringify(ids)}, {
    success: (S, ...values) => resolve(S === TESSEL && ${read}),
    error: (S, ...records) => resolve({ failed: records.map(({ id }) => id) }),
  }))`);

describe.each([
  ["by itself", ["tessel"]],
  ["on our loader", ["rozadere", "tessel", "tessel-layer"]],
])("the framework %s", (_, scripts) => {
  test("fetches what modules require in one combo, and passes itself first", async () => {
    serve({
      a: `TESSEL.add("x/a", (S, b, dom) => [S.version, b, typeof dom.get], { requires: ["./b", "dom"] })`,
      b: `TESSEL.add("x/b", ["ua"], (S, require, exports) => { exports.isUa = require("ua") === S.UA })`,
    });
    const page = await openBarePage({ scripts });
    // Announces the dependency before any file is read. Otherwise the loader would learn of b only
    // from the code of a, and would need a second request.
    await page.evaluate(`${configure} TESSEL.config({ modules: { "x/a": { requires: ["./b"] } } })`);
    expect(await use(page, "x/a, ajax", "[values[0], typeof values[1]]")).toEqual([
      ["1.4.14", { isUa: true }, "function"],
      "function",
    ]);
    // One request for both files; their order within it is left open.
    expect(requested(page, "files.")).toEqual([expect.stringMatching(/\?\?(a.js,b.js|b.js,a.js)$/)]);
    expect(await use(page, "core", "typeof values[0].viewportWidth")).toBe("function");
    // x/a is there already, so only the id without a definition is reported.
    expect(await use(page, "x/a,x/missing")).toEqual({ failed: ["x/missing"] });
    expect(page.errors).toEqual([]);
  });
});

test("two requests that share a late file both get it", async () => {
  serve({ a: `TESSEL.add("x/a", () => "a")`, b: `TESSEL.add("x/b", () => "b")` });
  const page = await openBarePage({ scripts: ["tessel"] });
  await page.evaluate(configure);
  // Keeps a.js unanswered until release() is called, while b.js gets through.
  const release = marketplace.faults.hold("a.js");
  // Neither call is awaited here, as both depend on the held file.
  const [first, second] = [use(page, "x/a"), use(page, "x/b,x/a")];
  // Succeeds while a.js is still held, which shows that b doesn't wait for it.
  expect(await use(page, "x/b")).toEqual(["b"]);
  release();
  // The single request for a.js shows that the second call joined the first one's download.
  expect([await first, await second, requested(page, "a.js").length]).toEqual([["a"], ["b", "a"], 1]);
});

test.each([
  ["first", ["a", "b"]],
  ["last", ["a", "b"]],
  ["last", ["a"]],
])(
  "a late combo that fails %s of all, beside the files that were asked for instead, costs no page module: %s",
  async (place, ids) => {
    const code = (id: string) => `TESSEL.add("x/${id}", () => (element) => element.append("${id}"))`;
    serve({ a: code("a"), b: code("b") });
    const files = ids.map((id) => `${id}.js`);
    // For a and b these are "??a.js,b.js", "x/a.js" and "x/b.js": the combo, then each file alone.
    // Each fails once with a 503, at the moment its function is called.
    const lost = [`??${files}`, ...files.map((file) => `x/${file}`)].map((file) =>
      marketplace.faults.hold(file, { response: { status: 503 }, times: 1 }),
    );
    // Holds back the answers to the renewed requests, so that they can be counted before the
    // modules run.
    const succeed = marketplace.faults.hold("x/??");
    const page = await openBarePage({
      scripts: ["tessel"],
      body: ({ scripts }) => `${ids.map((id) => `<p data-mod-name="x/${id}"></p>`).join("")}
        <script>${configure}</script><script src="${scripts(...frameworkScripts.slice(1))}"></script>`,
      clock: "paused",
      waitUntil: "domcontentloaded",
    });
    const asked = () => requested(page, "/x/").length;
    await eventually(asked).toBe(1);
    // The clock is paused, so the loader's patience with the combo ends only here. Then it asks
    // for each file alone: 1 + 2 = 3 requests for two modules, 2 for one.
    await page.clock.runFor(3000);
    await eventually(asked).toBe(1 + ids.length);
    // The combo heads the list, so reversing it makes the combo the last to fail.
    for (const fail of place === "first" ? lost : lost.reverse()) {
      // The wait is set up before the answer is let go, or the response could slip by. Awaiting it
      // keeps the failures in the chosen order.
      const response = page.waitForResponse(/\/x\//);
      fail();
      await response;
    }
    // One anew for each module.
    await eventually(asked).toBe(1 + 2 * ids.length);
    succeed();
    await eventually(async () => (await page.innerText("body")).split(/\s+/)).toEqual(ids);
  },
);

describe("a JSONP request", () => {
  // All requests share the callback name "same", so a late answer calls the very function that a
  // newer request may be waiting on.
  const request = (name: string, options = "") =>
    `new Promise((complete) => TESSEL.IO({ url: "//files.lumeria.com/${name}", jsonpCallback: "same", complete, ${options} }))`;

  test("is read in its charset, not in the page's", async () => {
    // The two bytes D6 D0 are 中 in GBK; latin1 writes each character as one byte. The response
    // names no charset, which leaves the decision to the script element.
    const body = Buffer.from('same("\xd6\xd0")', "latin1");
    marketplace.faults.set("/gbk", {
      response: { status: 200, type: "text/javascript", body, verbatim: true },
    });
    const page = await openBarePage({ scripts: ["tessel"] });
    expect(await page.evaluate(request("gbk", 'scriptCharset: "gbk"'))).toBe("中");
  });

  test("that has timed out doesn't resolve the next one of its name", async () => {
    const page = await openBarePage({ scripts: ["tessel"], clock: "paused" });
    const release = marketplace.faults.hold("/late", { response: script('same("late")', { status: 200 }) });
    marketplace.faults.set("/next", { silent: "hang" });
    // Without void the call would wait for the promise, which can't settle while the clock stands
    // still.
    await page.evaluate(`void ${request("late", "timeout: 1")}`);
    await page.clock.runFor(1000);
    // Starts after the first request has timed out and before its answer arrives, which is the
    // order in which the two could be mixed up.
    await page.evaluate(`void (window.next = ${request("next", "timeout: 1")})`);
    const finished = page.waitForEvent("requestfinished");
    release();
    await finished;
    await page.clock.runFor(1000);
    // The second request ends by its own timeout, without data. The empty error list shows that
    // the late script still found a function to call.
    expect([await page.evaluate("next"), page.errors]).toEqual([undefined, []]);
  });
});

test("on our loader both kinds of module share one registry", async () => {
  const page = await openBarePage({ scripts: ["rozadere", "tessel", "tessel-layer"] });
  // All of it runs in one synchronous go: the modules are registered already, so use() has "amd"
  // ready by the next line. Before that, require() gives undefined, as registering alone doesn't
  // run a factory.
  const seen = await page.evaluate(`(() => {
    TESSEL.add("text", [], "words").add("nothing", "words");
    define("amd", ["text"], (require) => require("text") + "!");
    const before = TESSEL.require("amd");
    TESSEL.use("amd");
    return [before, TESSEL.require("amd"), TESSEL.require(""), TESSEL.getModule("nothing").factory,
      TESSEL.config("base"), rozadere.config("base"), S === TESSEL, TESSEL.getModule("gallery/a").getUri()];
  })()`);
  expect(seen).toEqual([
    undefined,
    "words!",
    undefined,
    undefined,
    undefined,
    "//g.orvqcdn.com/mui/tessel/5.0.2/",
    true,
    "//a.vndqcdn.com/s/tessel/gallery/a.js",
  ]);
});

describe("the AMD shim", () => {
  const scripts = ["tessel", "tessel-polyfill"];

  test("runs our built modules, and definitions that name dependencies late", async () => {
    // No configuration names these dependencies: the loader learns of x/b only from the file of a,
    // and x/c is asked for while a's factory runs. That inner call has a callback and returns
    // undefined, hence ["b", undefined] below.
    serve({
      a: `define(["x/a"], ["x/b"], (require) => [require("x/b"), require(["x/c"], (c) => { window.c = c })])`,
      b: `define("x/b", () => "b")`,
      c: `define("x/c", (require, exports, module) => { module.exports = "c" })`,
    });
    const page = await openBarePage({
      scripts,
      device: "iphone",
      body: ({ inline, seed }) =>
        `<script>${configure} require.config(${inline(seed(["mui/servix-detector/index"]))})</script>`,
    });
    const values = await page.evaluate(`new Promise((success, error) => require(
      ["mui/tessel-polyfill/index", "mui/servix-detector/index", "x/a"],
      { success: (shim, { os }, a) => success([os, a, rozadere === TESSEL, define.amd]), error }))`);
    expect(values).toEqual([{ name: "ios", version: "17.5" }, ["b", undefined], true, {}]);
    // x/c comes after the outer callback, so it has to be polled for.
    await eventually(() => page.evaluate("window.c")).toBe("c");
  });

  test("leaves the loader's globals alone", async () => {
    const page = await openBarePage({ scripts: ["rozadere", "tessel-polyfill"] });
    const seen = `[rozadere.isRozadere, typeof require.async, rozadere.getModule("mui/tessel-polyfill/index").status]`;
    expect(await page.evaluate(seen)).toEqual([true, "function", 2]);
  });

  test("gives Internet Explorer 9 the full DOM library", async () => {
    const page = await openBarePage({
      scripts,
      userAgent: "Mozilla/5.0 (compatible; MSIE 9.0; Trident/5.0)",
    });
    // Defined by hand, so the answer "full" proves that the light library's id leads to this
    // module in that browser.
    await page.evaluate(`define("mui/dom/index", () => "full")`);
    expect(await use(page, "mui/light-dom/touch")).toEqual(["full"]);
  });
});

test("the mall's registry says where its modules lie and what they need", async () => {
  const page = await openBarePage({
    scripts: ["tessel"],
    // Wraps TESSEL.config before the registry script runs, to keep a copy of the settings it
    // passes while still applying them.
    body: ({ scripts }) => `<script>
      const { config } = TESSEL;
      TESSEL.config = (settings) => config((window.registry = settings));
      </script><script src="${scripts("mui/globalmodule")}"></script>`,
  });
  const seen = await page.evaluate(`[
    Object.keys(registry.packages).length, Object.keys(registry.modules).length,
    ...["mui/lib/az", "mui/smart-banner"].map((id) => TESSEL.getModule(id).getFullPath())]`);
  expect(seen).toEqual([
    32,
    142,
    "//g.orvqcdn.com/mui/lib/3.0.29/az.js",
    "//g.orvqcdn.com/mui/smart-banner.js",
  ]);
  await use(page, "mui/hybrid");
  expect(requested(page, "/hybrid/api/3.0.15/")).toEqual([expect.stringMatching(/index\.js$/)]);
  await use(page, "mui/mallbar/index");
  // One address may carry several files, separated by commas, so they are split before counting.
  const sideBarFiles = requested(page, "/mui/mallbar/3.2.13/").flatMap((url) => url.split(","));
  expect(sideBarFiles).toHaveLength(22);
});
