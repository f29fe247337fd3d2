import { expect, test, vi } from "vitest";
import { android, missing, openInApp, openLayer, resultOf } from "../layer-for-tests";

test("calls made early run in their order once the app is ready, with the app's operations", async () => {
  const app = { log: [] as unknown[][], onReady: undefined as (() => void) | undefined };
  vi.stubGlobal("app", app);
  const callback = () => {};
  const orvq = openInApp(`
    const note = (name) => (...args) => { app.log.push([name, ...args]); return name + "-id" };
    Orvq.toast = note("toast");
    Orvq.share = note("share");
    Orvq.geolocation = { watchPosition: note("watch"), clearWatch: note("clear") };
    Orvq.appinfo = { name: "vendaro", ver: "10.2.0" };
    Orvq._ready = (done) => { app.onReady = done };
    Orvq.reg("toast", () => note("later"));
  `);
  const id = orvq.geolocation.watchPosition({}, callback);
  const { clearWatch } = orvq.geolocation;
  clearWatch(id);
  orvq.toast("hello");
  expect([id, orvq.isWeb, app.log]).toEqual(["pre_1", false, []]);
  const refused = resultOf((callback) => orvq.getUtdid(callback));

  await vi.waitUntil(() => app.onReady);
  expect([orvq._isInit, orvq._isReady, app.log]).toEqual([true, false, []]);
  app.onReady?.();
  expect(app.log).toEqual([
    ["watch", {}, callback],
    ["clear", "watch-id"],
    ["toast", "hello"],
  ]);
  await expect(refused).resolves.toEqual(missing);

  orvq.geolocation.clearWatch(id);
  orvq.geolocation.clearWatch("own-id", callback);
  expect(app.log.slice(3)).toEqual([
    ["clear", "watch-id"],
    ["clear", "own-id", callback],
  ]);
  expect(orvq.share.type.COPY).toBe(64);
  expect(orvq.appinfo).toEqual({ name: "vendaro", ver: "10.2.0", engine: "vendaro", engineVer: "10.2.0" });
  expect(document.querySelector("script[src^=data]")).toBe(null);
});

test("without its bridge script an app's page works as in a browser", async () => {
  const orvq = openInApp(undefined);
  orvq.setTitle("from early on");
  const result = resultOf((callback) => orvq.setTitle("from the web", callback));
  await expect(result).resolves.toEqual({});
  expect(document.title).toBe("from the web");
  expect(orvq.appinfo).toEqual({ name: "web", ver: "1.0.0", engine: "web", engineVer: "1.0.0" });
});

test("what a page's own bridge script has put in place stays", () => {
  window._ORVQ_HYBRID_LOAD_SYNC = true;
  const toast = () => "native";
  const orvq = openLayer(`${android} OrvqApp(VNDQ/10.2.0)`, { toast, appinfo: { name: "vendaro" } });
  expect([orvq._isReady, orvq.toast("hello"), orvq.appinfo.engine]).toEqual([true, "native", "vendaro"]);
  orvq.setTitle("from the browser");
  expect(document.title).toBe("from the browser");
});

test("a faulty caller doesn't keep the others waiting", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const orvq = openInApp("");
  orvq.ready(() => {
    throw new Error("mine");
  });
  await new Promise(orvq.ready);
  expect(() => vi.runAllTimers()).toThrow("mine");
  vi.useRealTimers();
});
