/*
 * Runs the environment steps of three builds in a faked browser and checks what they leave under
 * `env`. `visitWith` sets the user agent and the globals, which has to happen before the step is
 * called, as it reads them on each run. The steps are created once on import, so what a caching
 * build has learned in one test is still there in the next; the order of the tests can matter.
 */
import { afterEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import crossBorderStep from "../entries/cross-border/env-step";
import envStep from "../entries/marketplace/env-step";
import olderStep from "../entries/older/env-step";

function visitWith(userAgent: string, globals: Record<string, unknown> = {}) {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const iPhone = "Mozilla/5.0 (iPhone; CPU iPhone OS 15_0) Safari/604.1";

// Android counts only together with the Safari token, and `__inApp` must be more than "1" to mean
// the app. A null environment is an object to `typeof`, so it stands for a container; with no
// `tavrix` to ask, its conf is an empty object.
test.each([
  ["an iPhone", iPhone, {}, { isWeb: true, isNode: false, isIOS: true, isAndroid: false, device: "" }],
  ["Android's browser", "Mozilla/5.0 (Linux; Android/12) Safari/537", {}, { isIOS: false, isAndroid: true }],
  ["an Android web view without the Safari token", "Android 12 WebView", {}, { isAndroid: false }],
  ["in the app", iPhone, { __inApp: "true", __detectedDevice: "phone" }, { isApp: true, device: "phone" }],
  ["not in the app", iPhone, { __inApp: "1", __isZcache: true }, { isApp: false, isZcache: true }],
  ["server-rendered markup", iPhone, { __ssrType: "docSsr" }, { isHydrate: true }],
  ["cached markup", iPhone, { __render_use_hydrate: "cache" }, { isHydrate: "cache" }],
  [
    "a container that says nothing",
    iPhone,
    { __tavrix_environment__: null },
    { isTavrix: true, tavrixConf: {} },
  ],
])("detects %s", async (_, userAgent, globals, expected) => {
  visitWith(userAgent, globals);
  const context = abilityContext();
  // The step replaces `env` as a whole before it writes single keys, so nothing of an earlier run
  // may survive.
  context.store.set("env", { leftOver: true } as object);
  await envStep.call(context, {});
  expect(context.store.get("env")).toMatchObject(expected);
  expect(context.store.get("env")).not.toHaveProperty("leftOver");
});

// Each case alone is enough to stop the marketplace's request, but the page still counts as one in
// a container.
test.each([
  ["a popup", `${iPhone} TavrixPopup`, {}, {}],
  ["the preset manifest", iPhone, { manifestUrl: "//x/m?tavrix_manifest=default" }, {}],
  ["the option", iPhone, {}, { inHckj: false }],
])("sends the container no request because of %s", async (_, userAgent, environment, options) => {
  const tavrix = { environment, postMessage: vi.fn() };
  visitWith(userAgent, { __tavrix_environment__: {}, tavrix });
  const context = abilityContext();
  await envStep.call(context, options);
  expect(tavrix.postMessage).not.toHaveBeenCalled();
  expect(context.store.get("env.isTavrix")).toBe(true);
  // Only a skip leaves this undefined: an environment cached by an earlier test would be stored
  // here without any new request.
  expect(context.store.get("env.tavrixConf")).toBeUndefined();
});

test("requests the device level from the app until it is known; the step waits a second at most", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "log").mockImplementation(() => {});
  const call = vi.fn();
  // The tests' own frame counts as the whole page.
  visitWith(`${iPhone} OrvqApp(vndq/10.2.0)`, { parent: window, Breezel: { isAvailable: true, call } });
  // Each run gets a new context object around the same store. The step resets the level there at
  // its start, so a level kept between runs comes from the step's own cache.
  const { store, ...context } = abilityContext();
  const run = () => envStep.call({ store, ...context } as any, {});

  const first = run();
  expect(store.get("env.device"), "stored before the first await").toBe("");
  // The app doesn't respond yet. The step gives up waiting after 1000 ms and ends with the empty
  // level, while the request goes on.
  await vi.advanceTimersByTimeAsync(1000);
  await first;
  expect(store.get("env.deviceLevel")).toBe("");
  // Lets the request's own timeout of 5000 ms pass too, so the first run has nothing pending when
  // the app starts to respond.
  await vi.advanceTimersByTimeAsync(5000);

  call.mockImplementation((_plugin, _method, _params, success) => success({ deviceLevel: "2" }));
  // An empty level doesn't count as known, so this run asks again and the answer "2" becomes
  // "medium".
  await run();
  expect(store.get("env.deviceLevel")).toBe("medium");
  // Now the level is cached, so the third run makes no call and the count stays at two.
  await run();
  expect(store.get("env.deviceLevel")).toBe("medium");
  expect(call).toHaveBeenCalledTimes(2);
  expect(call.mock.calls[0]!.slice(0, 3)).toEqual([
    "OrvqHADeviceEvaluationBridge",
    "getPerformanceInfo",
    { filter: "outline|memory|cpu|opengl" },
  ]);
});

test("a phone so slow that its app's response comes after the step is still spared", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "log").mockImplementation(() => {});
  // The response takes 2500 ms: longer than the step waits, but within the 5000 ms that the
  // request allows.
  const call = (_plugin: string, _method: string, _params: object, success: (response: object) => void) =>
    void setTimeout(success, 2500, { deviceLevel: 3 });
  visitWith(`${iPhone} OrvqApp(vndq/10.2.0)`, { parent: window, Breezel: { isAvailable: true, call } });
  const context = abilityContext();
  // Not awaited, because the level arrives after the step's promise has settled and is written to
  // the store all the same.
  crossBorderStep.call(context, {});
  await vi.advanceTimersByTimeAsync(3000);
  expect(context.store.get("env.deviceLevel")).toBe("low_end");
});

// Two runs send one request where the build caches and two where it doesn't. `_bzq_preload` lifts
// the first-screen limit for the older build alone. The count of one also needs the cross-border
// step's cache to be empty, so no earlier test may get it an environment.
test.each([
  ["cross-border", crossBorderStep, { ignoreFirstScreenLimit: false }, 1],
  ["older", olderStep, { ignoreFirstScreenLimit: true }, 2],
])("the %s build asks a popup's container too", async (_, step, expected, queryCount) => {
  // The container responds while the request is still being sent, which works only because
  // `fetchEnvInfo` has its listener and both timers in place before the first request.
  const postMessage = vi.fn(() =>
    window.dispatchEvent(new MessageEvent("message", { origin, data: { type: "env-info", env: { a: 1 } } })),
  );
  visitWith("TavrixPopup", { __tavrix_environment__: {}, tavrix: { postMessage }, _bzq_preload: true });
  const context = abilityContext();
  await step.call(context, {});
  await step.call(context, {});
  expect(context.store.get("env")).toMatchObject({ ...expected, tavrixConf: { a: 1 } });
  expect(postMessage).toHaveBeenCalledTimes(queryCount);
});
