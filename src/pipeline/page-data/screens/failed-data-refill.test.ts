/*
 * Checks how a screen's failed slots are loaded afterwards and put into its modules. Entries of
 * `failApp` such as "m1.list" name a module and its field, and the tag found there names the slot.
 * The first tests await the refill itself, with served scripts as the source and the error events
 * collected in `reports`; the last one runs `completeScreen` against a fake slot client and clock
 * to see how long a screen is held back.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageDocument } from "../../../pagedata/api";
import * as slotClient from "../../../pagedata/slots";
import type { ChannelDynamicOptions } from "../../../pagedata/slots/channel-dynamic";
import { fallbackScript, serveScripts } from "../../../pagedata/slots/requests/cdn-for-tests";
import { abilityContext } from "../../engine/ability-context-for-tests";
import { completeScreen, hasFailedData, refillFailedData } from "./failed-data-refill";

let reports: [string, unknown][];
const collectReport = ({ detail: { code, data } }: WindowEventMap["pushTubeError"]) => {
  reports.push([code.replace("tubes_data-ability_", ""), data]);
};

beforeEach(() => {
  reports = [];
  window.addEventListener("pushTubeError", collectReport);
  vi.spyOn(console, "error").mockImplementation(() => {});
});

afterEach(() => {
  window.removeEventListener("pushTubeError", collectReport);
  vi.restoreAllMocks();
});

const tag = (appId: string, source = "srtv") => ({
  __data_source: source,
  __data_param: { appId, device: "phone", backupParams: "device" },
});

const refill = (document: PageDocument) =>
  refillFailedData(abilityContext({ modules: { "@orvq/pcom-dynamic": slotClient } }), document);

test("two modules with the same slot are refilled at once, each with data of its own", async () => {
  const files = serveScripts(() => fallbackScript({ resId: "7", success: true, data: [{ price: 1 }] }));
  const data = { m1: { list: [tag("7")] }, m2: { list: tag("7"), text: "x" } };
  // "ssr" names no module field and so leaves no report below.
  await refill({ data, failApp: ["ssr", "m1.list", "m2.list"], traceId: "t" });
  expect(data).toEqual({ m1: { list: [{ price: 1 }] }, m2: { list: [{ price: 1 }], text: "x" } });
  // Each module owns its list, so changing one later leaves the other alone.
  expect(data.m1.list).not.toBe(data.m2.list);
  // One file is loaded although two modules ask for the slot.
  expect(files).toEqual(["//sortavi.orvqcdn.com/bottom/7/device=phone/data.jsonp"]);
  expect(reports).toEqual([
    ["hasFailApp", ["7", "t", "m1", "list"]],
    ["hasFailApp", ["7", "t", "m2", "list"]],
  ]);
});

test("data that can't be had hides its module, and nothing else", async () => {
  serveScripts(() => undefined);
  // An empty list and null have no tag to load by, m3 has one whose file fails, m4 holds plain
  // text, and m5 is not in the data at all.
  const data = { m1: { list: [] }, m2: { list: null }, m3: { list: [tag("7")] }, m4: { list: "text" } };
  await refill({ data, failApp: ["m1.list", "m2.list", "m3.list", "m4.list", "m5.list"] });
  expect(data).toEqual({
    m1: { _hiddenData: true, list: undefined },
    m2: { _hiddenData: true, list: undefined },
    m3: { _hiddenData: true, list: [] },
    m4: { list: "text" },
  });
  // One each for m1, m2 and m3; the text in m4 is left as it is, and m5 is not created.
  expect(reports.filter(([code]) => code === "failAppFailed")).toHaveLength(3);
});

test("the source rpvq and entries that name no data are not refilled", async () => {
  const data = { m1: { list: [tag("7", "rpvq")] } };
  await refill({ data, failApp: ["m1.list"] });
  expect(data.m1.list).toEqual([tag("7", "rpvq")]);
  expect(reports).toEqual([]);
  expect(hasFailedData({ failApp: ["ssr", "CONTAINER"] })).toBe(false);
});

test("failApp reaches no prototype", async () => {
  await refill({
    data: { m1: {} },
    failApp: ["__proto__.__proto__", "m1.__proto__", "constructor.prototype"],
  });
  // A field written through one of these paths would land on the prototype that all plain objects
  // share and be listed here.
  expect(Object.keys(Object.prototype)).toEqual([]);
  expect(reports).toEqual([]);
});

test("a screen waits for its slots as long as one may take; what takes longer follows by itself", async () => {
  vi.useFakeTimers();
  class ChannelDynamic {
    constructor({ params, callback }: ChannelDynamicOptions) {
      const seconds = Number(params?.appId);
      // The answer is keyed by slot id and arrives after as many seconds as the id says: slot 5
      // delivers [5] after five seconds.
      setTimeout(() => callback({ [seconds]: { data: [seconds] } }), seconds * 1000);
    }
  }
  const context = abilityContext({
    modules: { "@orvq/pcom-dynamic": { ChannelDynamic } },
    laterSteps: [() => {}],
  });
  const isReady = vi.fn();
  /** Each module is named after the seconds that its slot takes. */
  const complete = (...ids: string[]) => {
    const data = Object.fromEntries(ids.map((id) => [id, { list: [tag(id)] }]));
    completeScreen(context, { data, failApp: ids.map((id) => `${id}.list`) }).then(() => isReady(ids.join()));
    return data;
  };
  const quick = complete("1");
  const slow = complete("1", "5");
  const slower = complete("8");
  const after = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    return [isReady.mock.calls.flat(), context.store.get("pageData.incomplete")];
  };
  // At 1.9 s only the screen whose single slot takes one second is ready, and nothing has been
  // noted as incomplete.
  expect(await after(1900)).toEqual([["1"], undefined]);
  // At 2.5 s the other two have been let go unfinished. "1,5" is one screen; its module 1 is
  // listed although slot 1 has long answered, because the screen still waits for slot 5.
  expect(await after(600)).toEqual([
    ["1", "1,5", "8"],
    ["1", "5", "8"],
  ]);
  // At 5.5 s slot 5 has come, which releases modules 1 and 5 together; 8 belongs to another screen
  // and stays.
  expect((await after(3000))[1], "one that is there releases no other screen's").toEqual(["8"]);
  expect((await after(3000))[1]).toEqual([]);
  vi.useRealTimers();
  // The late data went into the same objects that the screens were made of, so whoever holds them
  // sees it.
  expect([quick, slow, slower]).toEqual([
    { 1: { list: [1] } },
    { 1: { list: [1] }, 5: { list: [5] } },
    { 8: { list: [8] } },
  ]);
});
