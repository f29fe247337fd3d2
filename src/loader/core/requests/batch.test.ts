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

test.each([
  ["the retry arrives first", /\?\?/, []],
  ["the combo arrives first after all", /./, [0]],
])("retrying a hanging combo: %s", async (_, pattern, released) => {
  const { loader, publish, request, requested, hanging } = createTestLoader();
  loader.config("requires", { top: ["leaf"] });
  publish("top", "leaf");
  publish("leaf");
  hanging.pattern = pattern;
  const waiting = request("top");
  loader.retry(["top"]);
  for (const index of released) hanging.release[index]?.();
  expect(await waiting).toEqual(["leaf>top"]);
  expect(requested).toEqual(["??top.js,leaf.js", "top.js", "leaf.js"]);
});

test("a file that fails late doesn't fail the retry of its module", async () => {
  const { loader, publish, request, hanging } = createTestLoader();
  hanging.pattern = /\?\?/;
  const waiting = request("a");
  loader.retry(["a"]);
  hanging.release[0]?.();
  publish("a");
  expect(await waiting).toEqual(["a"]);
});

test("a retry resumes a request whose modules some other script has defined", async () => {
  const { loader, request, requested, hanging } = createTestLoader();
  hanging.pattern = /./;
  const waiting = request("a");
  loader.add("a", () => "from the shell");
  loader.retry(["a"]);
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
    const { loader, publish, request, hanging } = createTestLoader();
    loader.config({ requires: { card: ["card.css"] }, onModuleError() {} });
    publish("card");
    hanging.pattern = pattern;
    const first = request("card");
    loader.retry(["card"]);
    await vi.advanceTimersByTimeAsync(3000);
    expect([await first, await request("card")]).toContainEqual(["card"]);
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
