/*
 * Tests the engine from outside: small abilities write to a trace, and the order of its entries
 * shows which steps ran, in which pass and with which classes. Tests about order and state use a
 * registry whose modules are all at hand, and hold a step back with a gate. Tests about late or
 * lost code use a simulated CDN, where requests matching a pattern hang until the test releases
 * them, and fake timers to pass the deadlines. Abilities keep their own context in a variable
 * where the test has to call `rerun` on behalf of a certain step.
 */
import { expect, test, vi } from "vitest";
import { createTestLoader } from "../../loader/core/loader-for-tests";
import type { PageDocument } from "../../pagedata/api";
import { emptyPageData } from "../page-data/screens/store-merge";
import type { AbilityContext, AbilityFunction } from "./ability-context";
import { loaderWith } from "./ability-context-for-tests";
import { createEngine } from "./engine";
import { deadlineMs } from "./load-modules";

type Abilities = Record<string, AbilityFunction>;

/** Starts a page over abilities named by their functions; an inner object of steps is a group. */
function startPage(
  steps: (Abilities | string)[],
  { plugins = {}, config = {} as Record<string, object> } = {},
) {
  // Each page's opening modules include the gateway client, so it has to be there even though
  // these abilities send no requests.
  const registry: Record<string, object> = { "@orvq/pcom-gatx/index": {} };
  const declare = (kind: string, abilities: Abilities) =>
    Object.entries(abilities).map(([name, ability]) => {
      // The id has to equal what `moduleId` builds from package and entry, such as
      // "slow/tube/index".
      registry[`${name}/${kind}`] = { default: ability };
      return { package: name, entry: kind };
    });
  const tubes = steps.map((step) => {
    // A bare name is declared but not registered, so its code can't be loaded.
    if (typeof step === "string") return { package: step, entry: "tube/index" };
    const group = declare("tube/index", step);
    // A lone step is declared flat. The first array among the tubes marks the stage that brings
    // the data, so wrapping single steps would change when the others are loaded.
    return group.length > 1 ? group : group[0]!;
  });
  const declaration = { plugins: declare("plugin/index", plugins), tubes, config };
  const { context, start } = createEngine(declaration, loaderWith(registry));
  // Not awaited: the caller gets the context before the first step has run and can still fill the
  // store for it.
  start();
  return context;
}

/** The real loader on a CDN that has the steps, and the modules "a" and "b". */
function cdnWith(steps: Abilities) {
  const cdn = createTestLoader();
  const files: Record<string, unknown> = { "@orvq/pcom-gatx/index": {}, "a/index": "A", "b/index": "B" };
  for (const [name, step] of Object.entries(steps)) files[`${name}/tube`] = step;
  for (const [id, exports] of Object.entries(files)) {
    // A module reaches the loader when its file is requested, not before. Tests can therefore
    // replace a file to lose it or to bring it back.
    cdn.files[id] = () => cdn.loader.add(id, () => ({ default: exports }));
  }
  return cdn;
}

/** Lets everything run that does not wait for something outside. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

/**
 * A promise that the test resolves by hand. The executor runs at once, so `open` is set before it
 * is returned.
 */
function gate() {
  let open!: () => void;
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  return { open, opened };
}

test("runs plugins, then steps in order, groups side by side; what fails costs only itself", async () => {
  const trace: string[] = [];
  const slow = gate();
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const context = startPage(
    [
      {
        async slow() {
          trace.push("slow");
          await slow.opened;
          trace.push("slow ends");
        },
        quick: () => trace.push("quick"),
      },
      "missing",
      {
        throws() {
          throw new Error("broken");
        },
      },
      { rejects: () => Promise.reject(new Error("broken")) },
      { last: (options) => trace.push(`last ${JSON.stringify(options)}`) },
    ],
    {
      plugins: {
        async first(this: AbilityContext, options: object) {
          // The first plugin defines its function only after a wait. The second calls it with
          // `?.`, so if plugins didn't wait for each other the trace would read "second
          // undefined".
          await settle();
          this.define("getBottomDataFromAbilityPageData", async (url) => ({ html: url }));
          trace.push(`first ${JSON.stringify(options)}`);
        },
        async second(this: AbilityContext) {
          trace.push(`second ${(await this.getBottomDataFromAbilityPageData?.("3"))?.html}`);
        },
      },
      config: { first: { a: 1 } },
    },
  );
  // `quick` has run while `slow` still waits, and no step after the group has begun.
  await vi.waitFor(() => expect(trace).toEqual(['first {"a":1}', "second 3", "slow", "quick"]));
  slow.open();
  await settle();
  expect(trace.slice(4)).toEqual(["slow ends", "last {}"]);
  // Other logging is left out by the tag. Every failed step is reported once, under its module id,
  // in the order of the steps.
  expect(log.mock.calls.filter(([tag]) => tag === "[vndq]").map(([, id]) => id)).toEqual([
    "missing/tube/index",
    "throws/tube/index",
    "rejects/tube/index",
  ]);
  expect(context.getBottomDataFromAbilityPageData).toBeDefined();
  log.mockRestore();
});

test("runs the steps after a caller again, one pass at a time", async () => {
  const trace: string[] = [];
  // Gates for the first two runs of `titles`. Later runs find the list empty, get undefined from
  // `shift` and go straight on.
  const passes = [gate(), gate()];
  let caller!: AbilityContext;
  let laterCaller!: AbilityContext;
  startPage([
    { data: () => trace.push("data") },
    {
      rows(this: AbilityContext) {
        caller = this;
        trace.push("rows");
      },
    },
    {
      async titles(this: AbilityContext) {
        laterCaller = this;
        trace.push("titles");
        await passes.shift()?.opened;
      },
    },
    { render: () => trace.push("render") },
  ]);
  // Copied before any step runs, because `titles` takes the gates out of the list.
  const [first, second] = [...passes];
  await settle();
  // Asked for twice while `titles` is held: the present pass must end first, and both requests
  // become one further pass.
  caller.tube.rerun!();
  caller.tube.rerun!();
  await settle();
  expect(trace).toEqual(["data", "rows", "titles"]);
  first!.open();
  await settle();
  // "render" belongs to the first pass, "titles" to the second. `rows` isn't repeated, since a
  // rerun begins after its caller.
  expect(trace.slice(3)).toEqual(["render", "titles"]);
  second!.open();
  await settle();
  expect(trace.slice(5)).toEqual(["render"]);
  caller.tube.rerun!();
  await settle();
  expect(trace.slice(6)).toEqual(["titles", "render"]);
  // The two requests start at different steps. The pass begins at the earlier one, after `rows`,
  // and so covers `render` for both without running it twice.
  laterCaller.tube.rerun!();
  caller.tube.rerun!();
  await settle();
  expect(trace.slice(8)).toEqual(["titles", "render"]);
});

test("a suspended page runs no further step until it is reset", async () => {
  const trace: string[] = [];
  const context = startPage([
    {
      data(this: AbilityContext) {
        trace.push("data");
        // Suspends in the first run alone; after the reset the trace is longer, and the page can
        // get through to `render`.
        if (trace.length === 1) this.suspend();
      },
    },
    { render: () => trace.push("render") },
  ]);
  await settle();
  context.tube.rerun!();
  await settle();
  expect(trace).toEqual(["data"]);
  context.reset();
  await settle();
  expect(trace).toEqual(["data", "data", "render"]);
});

test("a reset drops the present pass and the run's state, and keeps what listens", async () => {
  const trace: string[] = [];
  const responses = [gate(), gate()];
  // One response for each run, so that the old run's can be opened after the reset and shown to
  // have no effect.
  const [old, live] = [...responses];
  const context = startPage(
    [
      {
        async data(this: AbilityContext) {
          const response = responses.shift()!;
          trace.push(`data, prender ${this.store.get("prender.data")?.html}`);
          await response.opened;
        },
      },
      {
        render(this: AbilityContext) {
          trace.push("render");
          this.hook("afterModuleRender");
        },
      },
    ],
    {
      plugins: {
        log(this: AbilityContext) {
          trace.push("plugin");
          this.hook("afterModuleRender", () => trace.push("heard"));
        },
      },
    },
  );
  // Set before the first step runs. Some of these values belong to the run and some outlast it;
  // the end of the test tells them apart.
  context.store.set("prender.data", { html: "snapshot" });
  context.store.set("ssr.data", { html: "markup" });
  context.store.set("modSplit.inited", true);
  context.store.set("modSplit.processed", ["m1"]);
  await settle();
  context.reset();
  await settle();
  old!.open();
  await settle();
  // The old response is open by now, yet no "render" follows it. "plugin" stands here once: a
  // reset starts from the steps and doesn't call plugins again.
  expect(trace).toEqual(["plugin", "data, prender snapshot", "data, prender undefined"]);
  live!.open();
  await settle();
  // "heard" shows that the plugin's handler, added before the reset, is still registered.
  expect(trace.slice(3)).toEqual(["render", "heard"]);
  expect(context.store.get("ssr.data")?.html).toBe("markup");
  expect(context.store.get("modSplit.inited")).toBe(true);
  expect(context.store.get("modSplit.processed")).toBeUndefined();
});

test("hooks call their handlers at once, in order, and single-use ones once", () => {
  const context = startPage([]);
  const trace: unknown[] = [];
  const name = "pageDataAfGetFirstScreenDataBfStore";
  const [now, again]: [PageDocument, PageDocument] = [{ html: "now" }, { html: "again" }];
  context.hook(
    name,
    ({ params }) => {
      trace.push(["once", params]);
      // Fires the same hook from inside its handler. The single-use handler must be gone before it
      // is called, or this would recurse without end. The inner firing finishes first, which puts
      // "again" ahead of "now" in the trace.
      context.hook(name, again);
    },
    { once: true },
  );
  context.hook(name, ({ params }) => trace.push(["always", params]));
  context.hook(name, now);
  expect(trace).toEqual([
    ["once", now],
    ["always", again],
    ["always", now],
  ]);
});

test("a step whose code arrives after a reset runs only in the new pass", async () => {
  const ready = gate();
  const render = vi.fn();
  const loader = loaderWith({ "@orvq/pcom-gatx/index": {}, "render/tube": { default: render } });
  const tubes = [{ package: "render", entry: "tube" }];
  const { context, start } = createEngine({ tubes }, loader, { pageReady: ready.opened });
  await start();
  await settle();
  // The page starts over while `ready` is still closed. Opening it afterwards must not let the
  // earlier pass call `render` as well: one call, not two.
  context.reset();
  ready.open();
  await settle();
  expect(render).toHaveBeenCalledOnce();
});

// With a group, `env` and `data` count as opening steps. In a flat list `dataStage` is -1, so no
// step is an opening one and all four count as later.
test.each([
  ["a group brings the data", [["env/tube", "data/tube"], "modules/tube", "render/tube"]],
  ["the steps are a flat list", ["env/tube", "data/tube", "modules/tube", "render/tube"]],
])("code that comes late is caught up on, and the data is loaded once, when %s", async (_, order) => {
  const trace: unknown[] = [];
  const steps: Abilities = {
    env: () => trace.push("env"),
    async data(this: AbilityContext) {
      await settle();
      this.store.set("pageData.resultValue", {});
      this.store.set("pageData.modules", [{ fullName: "a" }, { fullName: "b" }]);
      trace.push("data");
    },
    async modules(this: AbilityContext) {
      trace.push(Object.keys(await this.module.fetchAll(this.store.get("pageData.modules")!)).join());
    },
    render: () => trace.push("render"),
  };
  const cdn = cdnWith(steps);
  // The code of the first step and of one of the two modules hangs; everything else is answered.
  cdn.hanging.pattern = /env|a\/index/;

  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const entryOf = (id: string) => ({ package: id.split("/")[0]!, entry: "tube" });
  const tubes = order.map((ids) => (typeof ids === "string" ? entryOf(ids) : ids.map(entryOf)));
  createEngine({ tubes }, cdn.loader).start();
  await vi.advanceTimersByTimeAsync(deadlineMs * 2);
  // `splice(0)` empties the list while handing it over. The pattern still applies, so a request
  // made after this one can hang too and is released by the second round.
  for (const respond of cdn.hanging.release.splice(0)) respond();
  await vi.advanceTimersByTimeAsync(deadlineMs * 2);
  for (const respond of cdn.hanging.release.splice(0)) respond();
  await vi.advanceTimersByTimeAsync(deadlineMs);
  vi.useRealTimers();
  expect(trace.filter((entry) => entry === "data")).toEqual(["data"]);
  expect(trace.filter((entry) => entry === "env")).toEqual(["env"]);
  // Passes before this may have shown less. What counts is that the last one has both classes and
  // ends in a render.
  expect(trace.slice(-2)).toEqual(["a,b", "render"]);
});

test("a page whose first screen was empty doesn't load its data anew when it is laid out again", async () => {
  const trace: string[] = [];
  const context = startPage([
    {
      data(this: AbilityContext) {
        trace.push("data");
        // The response has arrived, it merely lists no modules. That must count as loaded, or the
        // rerun below would put a second "data" in the trace.
        this.store.set("pageData", { ...emptyPageData(), resultValue: { modules: [] } });
      },
    },
    { render: () => trace.push("render") },
  ]);
  await settle();
  context.tube.rerun?.();
  await settle();
  expect(trace).toEqual(["data", "render", "render"]);
});

test("a screen whose code comes isn't held up by one whose code hangs, and hooks see one first render", async () => {
  const trace: string[] = [];
  // Filled in by `data`, because a rerun has to be asked for on that step's own context to begin
  // right after it.
  let addScreen = () => {};
  const steps: Abilities = {
    data(this: AbilityContext) {
      this.store.set("pageData.resultValue", {});
      this.store.set("pageData.modules", [{ fullName: "a" }]);
      addScreen = () =>
        this.tube.rerun?.(() => this.store.set("pageData.modules", [{ fullName: "a" }, { fullName: "b" }]));
    },
    async modules(this: AbilityContext) {
      const classes = await this.module.fetchAll(this.store.get("pageData.modules")!);
      trace.push(Object.keys(classes).join());
    },
  };
  const cdn = cdnWith(steps);
  cdn.hanging.pattern = /a\/index/;
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const tubes = [[{ package: "data", entry: "tube" }], { package: "modules", entry: "tube" }];
  createEngine({ tubes }, cdn.loader).start();
  await vi.advanceTimersByTimeAsync(1000);
  addScreen();
  await vi.advanceTimersByTimeAsync(1000);
  // Not ["", "b"]: the pass that had nothing but `a` to show never got beyond its `fetchAll`, and
  // the added screen went ahead without it.
  expect(trace).toEqual(["b"]);
  for (const respond of cdn.hanging.release.splice(0)) respond();
  await vi.advanceTimersByTimeAsync(1000);
  vi.useRealTimers();
  expect(trace).toEqual(["b", "a,b"]);
});

test("code that comes after it was lost is shown by the page, in one pass, and by all others that went without", async () => {
  const trace: string[] = [];
  const cdn = cdnWith({
    data(this: AbilityContext) {
      this.store.set("pageData.resultValue", {});
    },
    async modules(this: AbilityContext) {
      trace.push(`page ${Object.keys(await this.module.fetchAll(modules)).join()}`);
    },
  });
  const modules = [{ fullName: "a" }, { fullName: "b" }];
  // The file is set aside and replaced by one that adds nothing to the loader, as if its code had
  // been lost on the way.
  const publishLost = cdn.files["b/index"]!;
  cdn.files["b/index"] = () => {};
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const tubes = [[{ package: "data", entry: "tube" }], { package: "modules", entry: "tube" }];
  const { context, start } = createEngine({ tubes }, cdn.loader);
  start();
  await vi.advanceTimersByTimeAsync(1000);
  for (const tab of ["first tab", "second tab"]) {
    // Stands for a caller that is no step. The engine can't run it again by itself, so it passes
    // itself as `onLate` and fetches anew when called.
    const show = async () => {
      trace.push(`${tab} ${Object.keys(await context.module.fetchAll(modules, show)).join()}`);
    };
    show();
  }
  await vi.advanceTimersByTimeAsync(1000);
  expect(trace).toEqual(["page a", "first tab a", "second tab a"]);
  cdn.files["b/index"] = publishLost;
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  // Each of the three catches up exactly once. Sorted, since their order among each other doesn't
  // matter here.
  expect(trace.slice(3).sort()).toEqual(["first tab a,b", "page a,b", "second tab a,b"]);
});

// "wake" holds the start back until its deadline has passed. "ability-perflog" matches the pattern
// for extras, so the page must have rendered a second before the deadline.
test.each([
  ["late", "wake", deadlineMs * 2],
  ["lost at first", "wake", deadlineMs * 2],
  ["late, and only measures,", "ability-perflog", deadlineMs - 1000],
])("a plugin that is %s runs once it is there, and hears of a render", async (how, name, startMs) => {
  const trace: string[] = [];
  const cdn = cdnWith({
    data(this: AbilityContext) {
      this.store.set("pageData.resultValue", {});
      this.store.set("pageData.modules", [{ fullName: "a" }]);
    },
    render(this: AbilityContext) {
      trace.push("render");
      this.hook("afterModuleRender");
    },
  });
  const publishPlugin = () => {
    cdn.files[`${name}/plugin`] = () =>
      cdn.loader.add(`${name}/plugin`, () => ({
        default(this: AbilityContext) {
          trace.push(this.isLate ? "late plugin" : "plugin");
          this.hook("afterModuleRender", () => trace.push("heard"));
        },
      }));
  };
  const isLost = how === "lost at first";
  if (!isLost) publishPlugin();
  // A lost plugin has no file at all, so there is nothing to hang; a late one has its file, but
  // the answer is withheld.
  cdn.hanging.pattern = isLost ? undefined : new RegExp(name);

  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const plugins = [{ package: name, entry: "plugin" }];
  const { start } = createEngine(
    { plugins, tubes: ["data", "render"].map((name) => ({ package: name, entry: "tube" })) },
    cdn.loader,
  );
  start();
  await vi.advanceTimersByTimeAsync(startMs);
  expect(trace).toEqual(["render"]);
  for (const respond of cdn.hanging.release.splice(0)) respond();
  // Brings the lost file into being for the next request. In the other cases it puts the same file
  // in place again.
  publishPlugin();
  await vi.advanceTimersByTimeAsync(deadlineMs);
  vi.useRealTimers();
  // The plugin missed the first "render". The page renders once more after it has run, so its
  // handler still hears of one.
  expect(trace.slice(1)).toEqual(["late plugin", "render", "heard"]);
});

/** Never called: the type check fails when one of these compiles. */
void ((context: AbilityContext) => {
  // @ts-expect-error No such method.
  context.hok("afterModuleRender");
  // @ts-expect-error No such hook.
  context.hook("afterModulRender");
  // @ts-expect-error No such value.
  context.store.get("env.ignoreFirstScreenLimt");
  // @ts-expect-error No such global.
  window.__ignoreSsr;
});
