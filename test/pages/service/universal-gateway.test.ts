/*
 * Runs the tracker and gateway modules in a Node context that holds little more than what a native
 * engine or a mini-program's host provides. Both tests let the host refuse a request, then check
 * the error the caller gets and the failure codes that are reported.
 */
import vm from "node:vm";
import { expect, test, vi } from "vitest";
import { Content } from "../../../devserver/server/content.ts";
import type { Foreign } from "../../../src/shared/foreign.ts";

const content = new Content();
/**
 * The order counts: loadIn runs each module at once, and its require finds only what has been
 * loaded before.
 */
const files = ["@orvq/universal-tracker@3/3.0.7/index-es6.js", "@orvq/universal-gatx@5/5.0.0/index-es6.js"];

/** Loads the module where there is no browser, only what the engine or host gives. */
async function loadIn(globals: object) {
  const loaded: Record<string, Foreign> = {};
  const define = (id: string, ...rest: unknown[]) => {
    const module = { exports: {} };
    // The factory is the last argument, whatever stands between it and the id.
    (rest.pop() as Function)((id: string) => loaded[id], module.exports, module);
    // Read after the factory has run, since it may have replaced module.exports as a whole.
    loaded[id] = module.exports;
  };
  const context = vm.createContext({ define, console, setTimeout, clearTimeout, ...globals });
  for (const file of files) vm.runInContext((await content.file(file))!, context);
  return loaded["@orvq/universal-gatx@5/index-es6"];
}

/**
 * A new object for each request, so that no change made to one can reach the other test.
 */
const params = () => ({ api: "a.B", v: "1.0", data: {}, preventFallback: false });
const refusal = { api: "a.B", v: "1.0", ret: ["FAIL_BIZ::没有"] };

test("the native engine's gateway module serves, and failures are reported to its analytics", async () => {
  const request = vi.fn((_params, _success, failure) => failure({ ...refusal }));
  const commitEvent = vi.fn();
  const gateway = await loadIn({
    NatyxEnvironment: { platform: "android" },
    __natyx_require__: () => ({ request, commitEvent }),
    // With fetch failing as well, the caller is left with the engine's refusal.
    fetch: () => Promise.reject(new Error("offline")),
  });
  await expect(gateway.request(params())).rejects.toEqual({ ...refusal, retType: -1 });
  // The record is the sixth argument of commitEvent; its code is in reverse1 or, without that, in
  // type.
  const codes = commitEvent.mock.calls.map(([, , , , , record]) => record.reverse1 ?? record.type);
  expect(codes.filter((code) => code !== "gatx_perf")).toEqual(["0012", "0011"]);
});

test("a mini-program's host serves, without fallback files", async () => {
  const request = vi.fn();
  const my = {
    alert() {},
    getSystemInfoSync: () => ({ app: "VNDQ" }),
    sendGatx: ({ fail }: { fail(failure: object): void }) => fail({ ...refusal }),
    request,
  };
  const gateway = await loadIn({ my });
  await expect(gateway.request(params())).rejects.toEqual({ ...refusal, retType: -1 });
  // The report leaves through the host's own request function, as this context has no fetch.
  expect(request.mock.lastCall![0].data).toMatchObject({
    url: "//lianzo/error/UN_MINIAPP/a.B/1.0",
    reverse1: "0012",
    isInRotemba: "web",
  });
});
