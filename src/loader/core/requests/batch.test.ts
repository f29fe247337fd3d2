import { expect, test, vi } from "vitest";
import { createTestLoader } from "../loader-for-tests";

test.each([
  ["a missing script", ["a", "bad", "c"], ["??a.js,bad.js,c.js", "a.js", "bad.js", "c.js"]],
  ["a missing style sheet", ["a.css", "bad.css"], ["??a.css,bad.css", "a.css", "bad.css"]],
])("%s costs its combo's other modules nothing", async (_, ids, urls) => {
  const { publish, request, requested } = createTestLoader();
  const good = ids.filter((id) => !id.startsWith("bad"));
  for (const id of good) publish(id);
  const [all, rest] = await Promise.all([request(...ids), request(...good)]);
  expect(all).toEqual({ failed: [ids[1]] });
  expect(rest).toHaveLength(good.length);
  expect(requested).toEqual(urls);
});

test("a hanging file holds up only the requests that need it", async () => {
  const { loader, publish, request, hanging } = createTestLoader();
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
  files.bundle = () => ["inner", "bundle"].map((id) => loader.add(id, () => id));
  expect(await request("inner", "bundle")).toEqual(["inner", "bundle"]);
});

test("an anonymous definition in a combo goes to no other file", async () => {
  const { loader, files, request } = createTestLoader();
  files.unparsable = () => {};
  files.anonymous = () => loader.add(() => "mine");
  expect(await request("unparsable", "anonymous")).toEqual({ failed: ["unparsable"] });
  expect(await request("anonymous")).toEqual(["mine"]);
});

/** A loader with a function that makes what is under way late. */
function createPageLoader() {
  const cdn = createTestLoader();
  const callbacks: (() => void)[] = [];
  cdn.loader.Config.whenLate = (callback) => callbacks.push(callback);
  const beLate = () => {
    for (const callback of callbacks.splice(0)) callback();
  };
  return { ...cdn, beLate };
}

test.each([
  ["its files, fetched singly, arrive first", /\?\?/, []],
  ["it arrives first after all", /./, [0]],
])("a late combo: %s", async (_, pattern, released) => {
  const { loader, publish, request, requested, hanging, beLate } = createPageLoader();
  loader.config("requires", { top: ["leaf"] });
  publish("top", "leaf");
  publish("leaf");
  hanging.pattern = pattern;
  const waiting = request("top");
  beLate();
  for (const index of released) hanging.release[index]?.();
  expect(await waiting).toEqual(["leaf>top"]);
  expect(requested).toEqual(["??top.js,leaf.js", "top.js", "leaf.js"]);
});

test("a late file that fails doesn't fail the second one of its module", async () => {
  const { publish, request, hanging, beLate } = createPageLoader();
  hanging.pattern = /\?\?/;
  const waiting = request("a");
  beLate();
  hanging.release[0]?.();
  publish("a");
  expect(await waiting).toEqual(["a"]);
});

test("a request doesn't wait for a late file whose modules some other script has defined", async () => {
  const { loader, request, requested, hanging, beLate } = createPageLoader();
  hanging.pattern = /./;
  const waiting = request("a");
  loader.add("a", () => "from the shell");
  beLate();
  expect(await waiting).toEqual(["from the shell"]);
  expect(requested).toHaveLength(1);
});

test("a request that waits for a hanging file also waits for its retried style sheet", async () => {
  const { loader, publish, request, hanging } = createTestLoader();
  publish("a");
  hanging.pattern = /a\.js/;
  const waiting = request("a", "a.css");
  expect(await request("a.css")).toEqual({ failed: ["a.css"] });
  publish("a.css");
  loader.retry(["a.css"]);
  hanging.release[0]?.();
  expect(await waiting).toEqual(["a", {}]);
});

test.each([/card\.css/, /never/])(
  "a module does without a style sheet that can't be had twice: hanging %s",
  async (pattern) => {
    vi.useFakeTimers();
    const { loader, publish, hanging, beLate } = createPageLoader();
    loader.config({ requires: { card: ["card.css"] }, onModuleError() {} });
    publish("card");
    hanging.pattern = pattern;
    const card = new Promise((success) => loader.use(["card"], { success, retry: "once" }));
    beLate();
    await vi.advanceTimersByTimeAsync(3000);
    expect(await card).toBe("card");
    vi.useRealTimers();
  },
);

test("what failed to load stays failed until it is retried; a factory that threw stays failed", async () => {
  const { loader, publish, request, requested } = createTestLoader();
  loader.config({ requires: { card: ["card.css"] }, onModuleError() {} });
  loader.add("thrower", () => {
    throw new Error("no");
  });
  await Promise.all([request("card"), request("thrower")]);
  publish("card");
  publish("card.css");
  expect(await request("card")).toEqual({ failed: ["card"] });
  loader.retry(["card", "thrower"]);
  expect(await request("card")).toEqual(["card"]);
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
  const heard = await ask("until there");
  await vi.advanceTimersByTimeAsync(4000);
  expect(heard).toEqual(["lost", "lost"]);
  expect(requested).toEqual(["??a.js", "a.js", "a.js?t=again2.js", "a.js?t=again3.js"]);

  publish("a");
  expect(await request("a")).toEqual({ failed: ["a"] });
  expect(await ask("once")).toEqual(["a"]);
  window.dispatchEvent(new Event("online"));
  await vi.advanceTimersByTimeAsync(10);
  expect(heard).toEqual(["lost", "lost", "a"]);
  expect(requested).toHaveLength(5);
  vi.useRealTimers();
});

test("when the line is back, the pauses begin anew, since the first requests after a tunnel often fail", async () => {
  vi.useFakeTimers();
  const { loader, publish } = createTestLoader();
  const success = vi.fn();
  loader.use("a", { success, retry: "until there" });
  await vi.advanceTimersByTimeAsync(60_000);
  window.dispatchEvent(new Event("online"));
  await vi.advanceTimersByTimeAsync(10);
  publish("a");
  await vi.advanceTimersByTimeAsync(3000);
  expect(success).toHaveBeenCalledWith("a");
  vi.useRealTimers();
});
