/*
 * Runs the data loader against a mocked JSONP module, real web storage and a fake clock. Each case
 * sets what is stored and what the network gives, then compares the ordered list of handler calls,
 * written as handler, data, type and status. Nothing arrives until the fake timers are run.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Loader } from "../../../loader/api";
import { type LoadOptions, srtv } from ".";

const weekMs = 7 * 86_400_000;
const storageKey = "_DLP_v1__main_a_1";
const network = vi.fn();

beforeEach(() => {
  // Two weeks after the epoch, so that the week number in the JSONP callback's name is 2.
  vi.useFakeTimers({ now: 2 * weekMs });
  const loader = new Loader();
  // mockReset returns the mock itself, so this drops the previous test's calls and also provides
  // the module's export.
  loader.add("mui/fetch/jsonp", () => network.mockReset());
  loader.use(["mui/fetch/jsonp"]);
  vi.stubGlobal("rozadere", loader);
  localStorage.clear();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

interface Case extends LoadOptions<string> {
  /**
   * Left out, nothing is stored; a negative age puts the timestamp in the future.
   */
  storedAgeMs?: number;
  /** After 1500 ms. Without one, the request fails. */
  main?: string;
}

function load({ storedAgeMs, main, ...options }: Case, responses: string[] = []) {
  if (storedAgeMs)
    localStorage.setItem(storageKey, JSON.stringify({ timestamp: Date.now() - storedAgeMs, data: "stored" }));
  network.mockImplementation(async (url) => {
    // Falls between the two delays used for the cached response: with 1000 ms storage answers
    // first, with 2000 ms the request does.
    await new Promise((resolve) => setTimeout(resolve, 1500));
    const data = url === "/backup" ? "spare" : url === "/main?a=1#x" && main;
    if (!data) throw "down";
    return { json: async () => data };
  });
  const note =
    (handler: string) =>
    (data: unknown, _: string, { type, status }: any) =>
      responses.push(`${handler} ${data} ${type}/${status}`);
  const defaults = { url: "/main?a=1#x", localCacheType: "localStorage", cacheDelayTime: 1000 };
  srtv({ ...defaults, success: note("success"), error: note("error"), ...options });
  return responses;
}

const fresh = "success new regular/success";
const early = "success stored cache/loading";

// With 5 ms of age and multipleCallback, storage (level 5) answers at 1000 ms and the request
// (level 8) at 1500 ms, so both get through. With a delay of 2000 ms storage comes second, and its
// lower level is dropped.
test.each<[Case, string[]]>([
  [{ main: "new" }, [fresh]],
  [{ main: "new", storedAgeMs: 5 }, [early]],
  // Stored while the device's clock was ahead.
  [{ main: "new", storedAgeMs: -5, multipleCallback: true }, [early, fresh]],
  [{ main: "new", storedAgeMs: 5, multipleCallback: true }, [early, fresh]],
  [{ main: "new", storedAgeMs: 5, multipleCallback: true, cacheDelayTime: 2000 }, [fresh]],
  [{ main: "new", storedAgeMs: 5, multipleCallback: true, cacheValidTime: 6 }, ["success stored cache/init"]],
  [{ main: "new", storedAgeMs: weekMs }, [fresh]],
  [{ main: "new", storedAgeMs: -52 * weekMs }, [fresh]],
  [{ storedAgeMs: 5, multipleCallback: true }, [early]],
  [{ storedAgeMs: 5, cacheDelayTime: 2000 }, ["success stored cache/error"]],
  [{}, ["error down error/error"]],
  [{ backup: { url: "/backup" } }, ["success spare backup/backupsuccess"]],
  [{ backup: { url: "/broken" } }, ["error down error/backuperror"]],
  [{ main: "bad", dataVerify: () => "" }, ["error bad error/error"]],
  [{ main: "bad", dataVerify: () => false }, ["success bad error/error"]],
])("%j gives %j", async (setup, expected) => {
  const responses = load(setup);
  await vi.runAllTimersAsync();
  expect(responses).toEqual(expected);
});

test("two loads under one callback name share the request", async () => {
  // The inner load runs first and hands its array to the outer one, so both report into the same
  // list.
  const responses = load({ main: "new" }, load({ main: "new" }));
  await vi.runAllTimersAsync();
  expect(responses).toEqual([fresh, fresh]);
  expect(network.mock.calls.map(([, options]) => options.callback)).toEqual(["_DLP_2__main_a_1"]);
});

test.each([
  [16, 17],
  [17, 9],
])("storing beside %i entries leaves %i, the newest", async (before, after) => {
  // These timestamps are far older than the new entry's. At 17 the limit of 16 is passed: entries
  // 10 to 17 stay, and the new one makes nine.
  for (let timestamp = 1; timestamp <= before; timestamp++)
    localStorage.setItem(`_DLP_v1_${timestamp}`, JSON.stringify({ timestamp }));
  load({ main: "new" });
  await vi.runAllTimersAsync();
  expect(Object.keys(localStorage)).toHaveLength(after);
  expect(Object.keys(localStorage)).toEqual(expect.arrayContaining([storageKey, "_DLP_v1_10"]));
});
