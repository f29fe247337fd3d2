/*
 * Checks which URLs go out, and what requests hear, when files are missing, late or lost. A test
 * publishes the ids that can be had, lets URLs that match `hanging.pattern` hang, ends them by
 * their index in `hanging.release`, and compares `requested` with the expected order. Where
 * lateness or pauses matter the clock is faked, so publishing, releasing and advancing it have to
 * stay in their order.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { ModuleError } from "../../../platform/contracts/loader";
import { createTestLoader } from "../loader-for-tests";

afterEach(() => {
  vi.useRealTimers();
});

test.each([
  ["a missing script", ["a", "bad", "c"], ["??a.js,bad.js,c.js", "a.js", "bad.js", "c.js"]],
  ["a missing style sheet", ["a.css", "bad.css"], ["??a.css,bad.css", "a.css", "bad.css"]],
])("%s costs its combo's other modules nothing", async (_, ids, urls) => {
  const { publish, request, requested } = createTestLoader();
  const good = ids.filter((id) => !id.startsWith("bad"));
  for (const id of good) publish(id);
  // The second request finds its modules LOADING and just waits. When the combo fails, `onFileEnd`
  // fetches its modules singly: a, bad and c cost one combo and three single URLs, for both
  // requests together.
  const [all, rest] = await Promise.all([request(...ids), request(...good)]);
  expect(all).toEqual({ failed: [ids[1]] });
  expect(rest).toHaveLength(good.length);
  expect(requested).toEqual(urls);
});

test("a hanging file holds up only the requests that need it", async () => {
  const { loader, publish, request, hanging } = createTestLoader();
  // One module per file makes two files of one batch. Each file flushes its own modules when it
  // ends; only the failing of missing ones waits for the whole batch.
  loader.config("comboMaxFileNum", 1);
  for (const id of ["slow", "quick"]) publish(id);
  hanging.pattern = /slow/;
  const both = request("slow", "quick");
  expect(await request("quick")).toEqual(["quick"]);
  hanging.release[0]?.();
  expect(await both).toEqual(["slow", "quick"]);
});

test("a module that another file of the batch defines hasn't failed", async () => {
  const { loader, files, request } = createTestLoader();
  loader.config("comboMaxFileNum", 1);
  // `inner` has no file of its own. Should its request fail first, the batch still has one file
  // pending, and `failMissing` runs only after `bundle` has defined both.
  files.bundle = () => ["inner", "bundle"].map((id) => loader.add(id, () => id));
  expect(await request("inner", "bundle")).toEqual(["inner", "bundle"]);
});

test("an anonymous definition in a combo goes to no other file", async () => {
  const { loader, files, request } = createTestLoader();
  // Arrives, but defines nothing. In the combo, the definition without an id could belong to
  // either module, so `fetchFile` drops it. Fetched singly, the second file gives it to
  // `anonymous`, and only `unparsable` fails.
  files.unparsable = () => {};
  files.anonymous = () => loader.add(() => "mine");
  expect(await request("unparsable", "anonymous")).toEqual({ failed: ["unparsable"] });
  expect(await request("anonymous")).toEqual(["mine"]);
});

/** `ask` requests a module whose code is worth a retry; `beLate` makes what is under way late. */
function createPageLoader() {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const cdn = createTestLoader();
  // Success and error settle the same promise with their first argument: the export of the module,
  // or the record of the first failed one.
  const ask = (id: string) =>
    new Promise((success) => cdn.loader.use(id, { success, error: success, retry: "once" }));
  return { ...cdn, ask, beLate: () => vi.advanceTimersByTimeAsync(3000) };
}

// With the first pattern only the combo hangs, and the single files come through. With the second
// everything hangs until index 0, the combo, is released. The URLs are the same either way.
test.each([
  ["its files, fetched singly, arrive first", /\?\?/, []],
  ["it arrives first after all", /./, [0]],
])("a late combo: %s", async (_, pattern, released) => {
  const { loader, publish, ask, requested, hanging, beLate } = createPageLoader();
  loader.config("requires", { top: ["leaf"] });
  publish("top", "leaf");
  publish("leaf");
  hanging.pattern = pattern;
  const waiting = ask("top");
  await beLate();
  for (const index of released) hanging.release[index]?.();
  expect(await waiting).toBe("leaf>top");
  expect(requested).toEqual(["??top.js,leaf.js", "top.js", "leaf.js"]);
});

test("a late file that fails doesn't fail the second one of its module", async () => {
  const { publish, ask, hanging, beLate } = createPageLoader();
  hanging.pattern = /./;
  const waiting = ask("a");
  await beLate();
  // Nothing is published yet, so this file ends without its module. `module.batch` already is the
  // batch of the second file, so `isMissing` is false here and nothing fails.
  hanging.release[0]?.();
  publish("a");
  hanging.release[1]?.();
  expect(await waiting).toBe("a");
});

test.each([
  [0, 1],
  [1, 0],
])(
  "a late file and the second one of its module both fail, %i before %i: the third counts",
  async (...order) => {
    const { publish, ask, requested, hanging, beLate } = createPageLoader();
    hanging.pattern = /./;
    const waiting = ask("a");
    await beLate();
    for (const index of order) {
      hanging.release[index]?.();
      // Lets the loss of the second file start the third before the next release. In the order 1,
      // 0 the first file thus fails while the third is under way.
      await vi.advanceTimersByTimeAsync(0);
    }
    publish("a");
    hanging.release[2]?.();
    expect(await waiting).toBe("a");
    expect(requested).toEqual(["??a.js", "a.js", "a.js?t=again2.js"]);
  },
);

test("a request doesn't wait for a late file whose modules some other script has defined", async () => {
  const { loader, ask, requested, hanging, beLate } = createPageLoader();
  hanging.pattern = /./;
  const waiting = ask("a");
  loader.add("a", () => "from the shell");
  // The lateness callback finds `a` no longer LOADING and fetches nothing, but still flushes it,
  // which lets the request go on while the file hangs.
  await beLate();
  expect(await waiting).toBe("from the shell");
  expect(requested).toHaveLength(1);
});

test("a request that waits for a hanging file also waits for its retried style sheet", async () => {
  const { publish, request, ask, hanging } = createPageLoader();
  publish("a");
  hanging.pattern = /a\.js/;
  const waiting = request("a", "a.css");
  // This failure doesn't end the first request, which `a.js` still holds. It looks at its modules
  // again when it resumes, and by then `ask` has had the style sheet fetched anew.
  expect(await request("a.css")).toEqual({ failed: ["a.css"] });
  publish("a.css");
  await ask("a.css");
  hanging.release[0]?.();
  expect(await waiting).toEqual(["a", {}]);
});

test.each([/card\.css/, /never/])(
  "a module does without a style sheet that can't be had twice: hanging %s",
  async (pattern) => {
    const { loader, publish, ask, hanging, beLate } = createPageLoader();
    loader.config({ requires: { card: ["card.css"] }, onModuleError() {} });
    publish("card");
    hanging.pattern = pattern;
    const card = ask("card");
    // The first wait makes the hanging style sheet late, so it is fetched again; the second
    // outlasts the 3000 ms after which `fetchStyles` defines it as empty. In the other case
    // nothing hangs, and the second failure does the same.
    await beLate();
    await beLate();
    expect(await card).toBe("card");
  },
);

test("what failed to load stays failed until it is retried; a factory that threw stays failed", async () => {
  const { loader, publish, request, ask, requested } = createPageLoader();
  loader.config({ requires: { card: ["card.css"] }, onModuleError() {} });
  loader.add("thrower", () => {
    throw new Error("no");
  });
  await Promise.all([request("card"), request("thrower")]);
  publish("card");
  publish("card.css");
  // Publishing alone changes nothing: without `retry`, a failed module is reported and not
  // fetched. `ask` then fetches all that `findLost` collects, card and its style sheet. `thrower`
  // is defined, so it can't be retried.
  expect(await request("card")).toEqual({ failed: ["card"] });
  expect(await ask("card")).toBe("card");
  expect(await ask("thrower")).toMatchObject({ id: "thrower" });
  expect(await request("thrower")).toEqual({ failed: ["thrower"] });
  expect(requested).toEqual(["??card.js", "??card.css", "card.js", "card.css"]);
});

test("code that is worth a retry is asked for twice, however long ago it was lost, or until it is there", async () => {
  vi.useFakeTimers();
  const { loader, publish, request, requested } = createTestLoader();
  const ask = async (retry: "once" | "until there") => {
    const heard: string[] = [];
    loader.use("a", { success: (a) => heard.push(a), error: () => heard.push("lost"), retry });
    await vi.advanceTimersByTimeAsync(10);
    return heard;
  };
  expect(await ask("once")).toEqual(["lost"]);
  // `a` has failed before, so this request starts with another try, `again2`, and hears of its
  // loss. After a pause `again3` is lost, too. The array is live and goes on filling.
  const heard = await ask("until there");
  await vi.advanceTimersByTimeAsync(4000);
  expect(heard).toEqual(["lost", "lost"]);
  expect(requested).toEqual(["??a.js", "a.js", "a.js?t=again2.js", "a.js?t=again3.js"]);

  publish("a");
  expect(await request("a")).toEqual({ failed: ["a"] });
  expect(await ask("once")).toEqual(["a"]);
  // Ends the pause of the request that still waits. It finds `a` defined by now, so it succeeds
  // without a sixth URL.
  window.dispatchEvent(new Event("online"));
  await vi.advanceTimersByTimeAsync(10);
  expect(heard).toEqual(["lost", "lost", "a"]);
  expect(requested).toHaveLength(5);
});

test.each([
  ["line", new Event("online")],
  ["visitor", new PageTransitionEvent("pageshow", { persisted: true })],
])(
  "when the %s is back, the pauses begin anew, since the first requests after a tunnel often fail",
  async (_, sign) => {
    vi.useFakeTimers();
    const { loader, publish, requested } = createTestLoader();
    const success = vi.fn();
    loader.use("a", { success, retry: "until there" });
    await vi.advanceTimersByTimeAsync(60_000);
    const tries = requested.length;
    // The page's own first one says nothing of a return.
    window.dispatchEvent(new PageTransitionEvent("pageshow"));
    await vi.advanceTimersByTimeAsync(10);
    expect(requested).toHaveLength(tries);
    window.dispatchEvent(sign);
    await vi.advanceTimersByTimeAsync(10);
    // Published only after the try that the sign set off. The losses are counted from 0 again, so
    // the next pause fits into 3000 ms.
    publish("a");
    await vi.advanceTimersByTimeAsync(3000);
    expect(success).toHaveBeenCalledWith("a");
  },
);

test("a request that doesn't ask for a retry waits for its files, and fetches each once", async () => {
  vi.useFakeTimers();
  const { loader, publish, requested, hanging } = createTestLoader();
  loader.config("requires", { card: ["card.css"] });
  publish("card");
  hanging.pattern = /css/;
  const heard = vi.fn();
  // One function hears of success and failure, so its silence shows that the request still waits.
  // Without `retry`, `step` doesn't call `watch`.
  loader.use("card", heard, heard);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(heard).not.toHaveBeenCalled();
  expect(requested).toEqual(["??card.js", "??card.css"]);
});

test("requests that lack the same file share its second try", async () => {
  vi.useFakeTimers();
  const { loader, requested } = createTestLoader();
  const error = vi.fn();
  // The same failure resumes all three, and each puts its second try off to a microtask. The first
  // one sets `a` to LOADING, so `findLost` yields nothing for the others, and they just wait.
  for (let count = 0; count < 3; count++) loader.use("a", { error, retry: "once" });
  await vi.advanceTimersByTimeAsync(100);
  expect(error).toHaveBeenCalledTimes(3);
  expect(requested).toEqual(["??a.js", "a.js"]);
});

test("a line that comes back during a try makes the next pause a short one", async () => {
  vi.useFakeTimers();
  const { loader, publish, hanging } = createTestLoader();
  const success = vi.fn();
  loader.use("a", { success, retry: "until there" });
  await vi.advanceTimersByTimeAsync(30_000);
  hanging.pattern = /./;
  await vi.advanceTimersByTimeAsync(30_000);
  window.dispatchEvent(new Event("online"));
  hanging.release[0]?.();
  hanging.pattern = undefined;
  publish("a");
  // The time of a short pause, though losses had added up for 30 s before the event.
  await vi.advanceTimersByTimeAsync(4000);
  expect(success).toHaveBeenCalledWith("a");
});

test.each([
  ["once", ["??a.js", "a.js"]],
  ["until there", ["??a.js", "a.js", "a.js?t=again2.js", "a.js?t=again3.js"]],
] as const)(
  "a file that hangs again and again is asked for %s, by all requests together",
  async (retry, urls) => {
    vi.useFakeTimers();
    const { loader, publish, requested, hanging } = createTestLoader();
    publish("a");
    hanging.pattern = /./;
    const success = vi.fn();
    // Each request has its own `watch`, but the first to find `a` late gives it a new `batch`. The
    // others compare that with the batch they noted and leave the file alone, so a round costs one
    // URL.
    for (let count = 0; count < 3; count++) loader.use("a", { success, retry });
    // It may just be a slow line, which a third file would only keep busy.
    await vi.advanceTimersByTimeAsync(30_000);
    expect(requested).toEqual(urls.slice(0, 2));
    await vi.advanceTimersByTimeAsync(90_000);
    expect(requested).toEqual(urls);

    // It was late before this request.
    hanging.pattern = undefined;
    loader.use("a", { success, retry: "once" });
    await vi.advanceTimersByTimeAsync(4000);
    expect(success).toHaveBeenCalledTimes(4);
    expect(requested).toHaveLength(urls.length + 1);
  },
);

test.each([
  ["after a combo of several has failed", ["a", "b"], true, ["??a.js,b.js", "a.js", "b.js"]],
  ["after a combo of one has failed", ["a"], true, ["??a.js", "a.js"]],
  ["without combos", ["a"], false, ["a.js"]],
])("a single file that hangs, %s, is asked for by another URL", async (_, ids, combine, urls) => {
  const { loader, publish, requested, hanging, beLate } = createPageLoader();
  loader.config("combine", combine);
  // Matches URLs that end in `/a.js` or `/b.js`. A combo ends in `?a.js` or `,b.js`, and a
  // numbered try in `again2.js`, so only plain single files hang.
  hanging.pattern = /\/[ab].js$/;
  const success = vi.fn();
  loader.use(ids, { success, retry: "once" });
  await vi.advanceTimersByTimeAsync(10);
  for (const id of ids) publish(id);
  await beLate();
  await vi.advanceTimersByTimeAsync(10);
  expect(success).toHaveBeenCalledWith(...ids);
  expect(requested).toEqual([...urls, ...ids.map((id) => `${id}.js?t=again2.js`)]);
});

test.each(["once", "until there"] as const)(
  "asking for lost code again, %s, includes what only its definitions reveal",
  async (retry) => {
    vi.useFakeTimers();
    const { loader, publish, requested } = createTestLoader();
    const requires: Record<string, string[]> = { top: ["leaf", "top.css"], leaf: ["gone"] };
    // Each file but one is lost once.
    loader.config(
      "onModuleError",
      ({ module: { id } }: ModuleError) => id === "gone" || publish(id, ...(requires[id] ?? [])),
    );
    const [success, error] = [vi.fn(), vi.fn()];
    loader.use("top", { success, error, retry });
    await vi.advanceTimersByTimeAsync(1000);
    // `retried` holds modules, so `leaf` and `top.css` get a second try of their own after `top`
    // has had its. Only `gone` is lost twice, which makes the one error.
    expect(requested).toEqual([
      ...["??top.js", "top.js"],
      ...["??leaf.js", "??top.css", "leaf.js", "top.css"],
      ...["??gone.js", "gone.js"],
    ]);
    expect(error).toHaveBeenCalledOnce();
  },
);
