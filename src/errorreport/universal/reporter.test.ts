/*
 * Checks reporters made from the different builds against fake page globals. Which of `tallyx`,
 * `Faultline2`, `statora` and `my` exist decides which step handles a record, so each test sets or
 * deletes them before reporting. The shared mocks `send` and `push` then show what arrived and in
 * which form.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { contentPageBuild, moduleBuild, nativeTrackerBuild, olderBuild, webBuild } from "./builds";
import { createReporter } from "./reporter";

const page = window as any;
const send = vi.fn();
const push = vi.fn();
const collector = "//stat.orvqlog.com/faultline.3";
/**
 * The page's address as it opens a composed URL: without query, hash or trailing slash.
 */
const here = location.href.replace(/[?#].*/, "").replace(/\/$/, "");

beforeEach(() => {
  page.tallyx = { send };
});
// The globals and both mocks outlive a test, so leftovers would change the route or the call
// counts of the next one.
afterEach(() => {
  for (const name of ["tallyx", "Faultline2", "statora", "my"]) delete page[name];
  vi.restoreAllMocks();
  vi.clearAllMocks();
});

test("a record names the page, the module and the kind of report", () => {
  const { report } = createReporter(moduleBuild);
  report({ module: "Banner", type: "render" });
  // Without a module its segment stays empty, hence the double slash. This build doesn't name
  // custom types, so "click" doesn't appear in the URL.
  report({ type: "click" });
  const records = send.mock.calls.map(([, record]) => record);
  expect(records).toEqual([
    {
      url: `${here}/banner/vyzq_render_err`.toLowerCase(),
      screen: `${screen.width}x${screen.height}`,
      sampling: 1,
      version: "vyzq-tracker/3.0.7",
      native: 0,
      isInRotemba: 0,
      module: "Banner",
      type: "render",
      grey: "",
    },
    expect.objectContaining({ url: `${here}//vyzq_user_define_err`.toLowerCase() }),
  ]);
  // This build keeps the capital of "Banner", and its page logger step adds no `grey`.
  createReporter(olderBuild).report({ module: "Banner" });
  expect(send.mock.lastCall![1].url).toBe(`${here}/Banner/vyzq_user_define_err`);
  expect(send.mock.lastCall![1]).not.toHaveProperty("grey");
});

test.each([null, { module: null, type: null }, { sampling: undefined, url: undefined }])(
  "what %o leaves unset gets its default",
  (record) => {
    createReporter(olderBuild).report(record);
    expect(send.mock.lastCall?.[1]).toMatchObject({ url: `${here}//vyzq_user_define_err`, sampling: 1 });
  },
);

test("no record holds a credential, wherever it goes", () => {
  const message = "GET /orders?ticket=t0 failed";
  createReporter(olderBuild).report({ message, code: "E1", response: { token: "t0", a: 1 } });
  expect(send.mock.lastCall?.[1]).toMatchObject({
    message: "GET /orders?ticket= failed",
    code: "E1",
    response: { token: "", a: 1 },
  });
});

test("the page's error reporter gets every record, others a sample", () => {
  // Sampling lets a record through when random × sampling is below 1. Here 0.5 × 1000 = 500 is
  // stopped, while 0.5 × 1 passes.
  vi.spyOn(Math, "random").mockReturnValue(0.5);
  const { report, setConfig } = createReporter(moduleBuild);
  report({ sampling: 1000 });
  expect(send).not.toHaveBeenCalled();
  // The error reporter's step comes before sampling, so the record arrives although 0.5 × 7 = 3.5
  // would have stopped it.
  page.Faultline2 = { push };
  setConfig({ sampling: 7 });
  // A null configuration must leave the sampling of 7 in place.
  setConfig(null);
  report({});
  expect(push).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ sampling: 7 }));
  // With this global, the module build's logger step joins the record into a string; the older
  // build still sends the object.
  page.statora = {};
  createReporter(olderBuild).report({ message: "a b" });
  expect(send).toHaveBeenCalledExactlyOnceWith(collector, expect.objectContaining({ message: "a b" }));
  delete page.Faultline2;
  report({ sampling: 1, message: "a b" });
  expect(send).toHaveBeenLastCalledWith(collector, expect.stringMatching(/^url=http.*&message=a%20b&grey=$/));
});

test("a page stops after 20 reports, and a broken logger throws nothing", () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // The first call fails inside the logger, yet it counts towards the 20 and returns undefined
  // like the others.
  send.mockImplementationOnce(() => {
    throw new Error("broken");
  });
  const { report } = createReporter(moduleBuild);
  for (let call = 0; call < 20; call++) expect(report({})).toBeUndefined();
  expect(report({})).toBe(false);
  expect(send).toHaveBeenCalledTimes(20);
});

test("errors and failed requests have forms of their own; anything else is ignored", () => {
  const { reportError, reportApi } = createReporter(moduleBuild);
  // Neither a string in place of an error nor a call without a URL makes a record.
  reportError("text", "m");
  reportApi({ message: "no URL" });
  expect(send).not.toHaveBeenCalled();
  reportError(new TypeError("x"), "m", "code");
  expect(send.mock.lastCall![1]).toMatchObject({ type: "error", name: "TypeError", reverse1: "code" });
  const call = { url: "u" };
  // With 0 any sampling passes, including the default of 100 for failed requests.
  vi.spyOn(Math, "random").mockReturnValue(0);
  reportApi(call, "m");
  // The defaults are written into the caller's own object.
  expect(call).toEqual({ url: "u", type: "api", module: "m", sampling: "100" });
  // A frozen object can't take those defaults, but must still be reported with them.
  reportApi(Object.freeze({ url: "frozen" }), "m");
  expect(send.mock.lastCall![1]).toMatchObject({ url: "frozen", type: "api" });
});

test("mini-programs have their host send it", () => {
  // The page logger's step would otherwise handle the record before the host's step sees it.
  delete page.tallyx;
  page.my = { getSystemInfoSync: () => ({ app: "coinvera" }), request: vi.fn() };
  createReporter(olderBuild).report({ message: "x" });
  expect(page.my.request).toHaveBeenCalledWith({
    url: `http:${collector}`,
    method: "GET",
    data: expect.objectContaining({ isInRotemba: "web" }),
    dataType: "text",
    fail: expect.any(Function),
  });
});

// Each row gives a build, the end of its URL, the `pid` that arrives and the scheme. Builds that
// name custom types show "click" as a segment, those that keep case show "M", and those that take
// no `pid` leave it undefined.
test.each([
  ["module", moduleBuild, "/m/vyzq_user_define_err", undefined, "http:"],
  ["web", webBuild, "/m/click/vyzq_user_define_err", "p", "http:"],
  ["content pages'", contentPageBuild, "/m/click/vyzq_user_define_err", "p", "https:"],
  ["older", olderBuild, "/M/vyzq_user_define_err", undefined, "http:"],
  ["native tracker's", nativeTrackerBuild, "/M/vyzq_user_define_err", undefined, "http:"],
])("the %s build in a mini-program", (_, build, urlEnd, pid, scheme) => {
  delete page.tallyx;
  page.my = { getSystemInfoSync: () => ({ app: "VNDQ" }), request: vi.fn() };
  const { report, setConfig } = createReporter(build);
  setConfig({ pid: "p" });
  report({ module: "M", type: "Click" });
  const [{ url, data }] = page.my.request.mock.lastCall;
  // Cutting off the page's address by length works for the lower-cased URLs as well.
  expect([url, data.url.slice(here.length), data.pid]).toEqual([scheme + collector, urlEnd, pid]);
});
