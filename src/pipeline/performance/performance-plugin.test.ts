import { afterEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import { timedHooks } from "./first-screen-record";
import { page } from "./page-facts";
import measureFirstScreen from "./performance-plugin";

const shell = page as any;

afterEach(() => {
  for (const name of ["tallyx_queue", "Faultline2", "$mosaiko", "_bzq_preload", "__perf"]) delete shell[name];
});

/** Runs a first pass whose hooks come 10 ms apart, from 1000 ms after the navigation. */
function open(options = {}, payloads: Record<string, object> = {}) {
  const start = performance.timing.navigationStart;
  Object.assign(shell, { beforeBasejsTime: start + 100, beforeStartTime: start + 400, tallyx_queue: [] });
  const context = abilityContext();
  measureFirstScreen.call(context, options);
  const pass = () => {
    timedHooks.forEach((name, at) => {
      vi.spyOn(Date, "now").mockReturnValue(start + 1000 + at * 10);
      context.hook(name, payloads[name] ?? {});
    });
    vi.restoreAllMocks();
  };
  pass();
  return { ...context, pass, records: () => shell.tallyx_queue.map((item: any) => item.arguments) };
}

test("one record tells where the time until the first screen went", () => {
  const push = vi.fn();
  shell.Faultline2 = { push };
  shell.$mosaiko = { path: "/act/main-1", customConfig: { faultlineRatio: 3 } };
  const { records, pass } = open(
    {},
    {
      pageDataAfGetFirstScreenDataBfStore: { isBottomData: true, pageInfo: { enableSmartAmount: "true" } },
      pageDataAfterFirstScreen: { isPrefetch: true, prefetchType: "gatx" },
    },
  );
  pass();
  expect(records()).toHaveLength(1);
  const [[logkey, kind, text, method]] = records();
  expect([logkey, kind, method]).toEqual(["/hippalon.perf.fs", "EXP", "GET"]);
  expect(text).toMatch(
    /^sfa=0&ibd=1&isp=1&ptype=m&fa=0&t0=\d+&t1=-1&hl=\d+&bt=300&et=600&init=1000&data=20&/,
  );
  expect(text).toMatch(
    /&pt=10&render=20&mt=10&dm=[\d.-]+&fstime=1050&vtime=1050&.*&dl=unknown&isPSsr=0&isDSsr=0$/,
  );
  expect(push.mock.calls).toEqual([[{ msg: text, type: "act", sampling: 15 }]]);
});

test("a page prepared unseen is measured from when it is shown, and its record corrected", () => {
  shell._bzq_preload = true;
  const { records, event, pass } = open();
  expect(records()).toEqual([]);
  event.$emit("perflog.init", { format: (record: any) => Object.assign(record, { vtime: 1, isprr: 1 }) });
  pass();
  expect(records()[0][2]).toMatch(/^isp=0&ptype=&fa=0&.*&vtime=1&.*&isprr=1$/);
});

test("a page that is not in the sample sends nothing", () => {
  expect(open({ ratio: -1 }).records()).toEqual([]);
});
