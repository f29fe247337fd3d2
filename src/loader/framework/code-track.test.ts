/*
 * Checks the records that `createCodeTrack` sends, by their query strings. Clock and chance are
 * both fixed, since they decide the elapsed time, the sampling rate and whether a record goes out.
 * Each test gets a new tracker, because a tracker remembers the names it has recorded.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { parseQuery } from "../../shared/urls/query";
import { type CodeTrack, createCodeTrack } from "./code-track";

let track: CodeTrack;
let queries: string[];
const sent = () =>
  queries.map(parseQuery).map(({ name, parent, sample, time }) => [name, parent, sample, time]);

beforeEach(() => {
  vi.useFakeTimers({ now: new Date("2025-01-01T21:40:00+08:00") });
  // Zero passes the sampling check at every rate, so all records are sent unless a test changes
  // it.
  vi.spyOn(Math, "random").mockReturnValue(0);
  queries = [];
  vi.spyOn(window, "fetch").mockImplementation(async (url) => {
    queries.push(String(url).split("?")[1]!);
    return new Response();
  });
  track = createCodeTrack();
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  delete window.g_config;
});

test("a record has its fields in order, and their hash", () => {
  track(0, "a b", undefined, { msg: "错" });
  const query = "type=normal&name=a%20b&parent=&module=23&msg=%E9%94%99&version=3.0.12&sample=1&time=0";
  // Recomputes the hash in big integers, cut to 32 signed bits at each step, over the encoded
  // query without its `hash` field.
  const hash = [...query].reduce(
    (sum, sign) => BigInt.asIntN(32, sum * 31n + BigInt(sign.charCodeAt(0))),
    0n,
  );
  expect(queries).toEqual([`${query}&hash=${hash}`]);
});

test("steps are timed from their parent, the first step, or the page's start", () => {
  Object.assign(window, { g_config: { startTime: Date.now() - 7 } });
  track(20, "first");
  vi.advanceTimersByTime(100);
  track({ _: 14 }, "second", "unknown");
  vi.advanceTimersByTime(40);
  track({ _: 14 }, "third", "second", { autoGroup: "time" });
  // At this hour the traffic factor is about 1.95. `second` has 2^14 / 8192 = 2, times 1.95,
  // rounded to 4. The group `time_5`, from 40 ms, has no exponent of its own, so the default 17
  // applies: 16 times 1.95 gives 31.
  expect(sent()).toEqual([
    ["first", "", "250", "7"],
    ["second", "unknown", "4", "100"],
    ["third|time_5", "third", "31", "40"],
    ["third", "second", "31", "40"],
  ]);
});

test("a step that is sampled out counts as recorded, a rejected one doesn't", () => {
  // With a sample of 250, 0.5 gives 125 and nothing is sent; with a sample of 1 it rounds down to
  // 0 and the record goes out.
  vi.mocked(Math.random).mockReturnValue(0.5);
  track(20, "unsent");
  track(0, "rejected", "", { reject: "unsent" });
  track(0, "sent", "", { reject: ["rejected"] });
  expect(sent()).toEqual([["sent", "", "1", "0"]]);
});
