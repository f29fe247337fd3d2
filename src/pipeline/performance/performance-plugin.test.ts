import { afterEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import measureFirstScreen from "../entries/marketplace/performance-plugin";
import { timedHooks } from "./first-screen-record";

afterEach(() => {
  for (const name of ["tallyx_queue", "Faultline2", "$mosaiko", "_bzq_preload", "__perf"])
    Reflect.deleteProperty(window, name);
});

/** Runs a first pass whose hooks come 10 ms apart, from 1000 ms after the navigation. */
function open(options = {}, payloads: Record<string, object> = {}) {
  const start = performance.timing.navigationStart;
  Object.assign(window, { beforeBasejsTime: start + 100, beforeStartTime: start + 400, tallyx_queue: [] });
  const context = abilityContext();
  measureFirstScreen.call(context, options);
  const pass = () => {
    timedHooks.forEach((name, index) => {
      vi.spyOn(Date, "now").mockReturnValue(start + 1000 + index * 10);
      context.hook(name, (payloads[name] ?? {}) as any);
    });
    vi.restoreAllMocks();
  };
  pass();
  return { ...context, pass, records: () => window.tallyx_queue!.map((item: any) => item.arguments) };
}

test("one record says where the time until the first screen went", () => {
  const push = vi.fn();
  window.Faultline2 = { push };
  window.$mosaiko = { path: "/act/main-1", customConfig: { faultlineRatio: 3 } };
  const { records, pass } = open(
    {},
    {
      pageDataAfGetFirstScreenDataBfStore: { isBottomData: true, pageInfo: { enableSmartAmount: "true" } },
      pageDataAfterFirstScreen: { isPrefetch: true, prefetchType: "gatx" },
    },
  );
  pass();
  expect(records()).toHaveLength(1);
  const [[logkey, kind, query, method]] = records();
  expect([logkey, kind, method]).toEqual(["/hippalon.perf.fs", "EXP", "GET"]);
  expect(query).toMatch(
    /^sfa=0&ibd=1&isp=1&ptype=m&fa=0&t0=\d+&t1=-1&hl=\d+&bt=300&et=600&init=1000&data=20&/,
  );
  expect(query).toMatch(
    /&pt=10&render=20&mt=10&dm=[\d.-]+&fstime=1050&vtime=1050&.*&dl=unknown&isPSsr=0&isDSsr=0$/,
  );
  expect(push.mock.calls).toEqual([[{ msg: query, type: "act", sampling: 15 }]]);
});

test("a prerendered page is measured from when it is shown, and its record corrected", () => {
  window._bzq_preload = true;
  const { records, event, pass } = open();
  expect(records()).toEqual([]);
  event.$emit("perflog.init", { format: (record: any) => Object.assign(record, { vtime: 1, isprr: 1 }) });
  pass();
  expect(records()[0][2]).toMatch(/^isp=0&ptype=&fa=0&.*&vtime=1&.*&isprr=1$/);
});

test("a page that is not in the sample sends nothing", () => {
  expect(open({ ratio: -1 }).records()).toEqual([]);
});

test("a timing mark that the shell didn't set gives -1", () => {
  window._bzq_preload = true;
  const { records, event, pass } = open();
  delete window.beforeStartTime;
  event.$emit("perflog.init");
  pass();
  expect(records()[0][2]).toContain("&bt=-1&et=-1&");
});
