/*
 * Checks the consoles' response rules and route patterns by tables, one row a case. Responses are
 * turned into JSON first, as the judge parses the body itself. Paths hold the short marks `H24`
 * and `A32`, which become ids of the right length just before the comparison.
 */
import { expect, test } from "vitest";
import { responseJudge } from "./response-rules";
import { toRoutePattern } from "./route-patterns";

// The rows probe the edges: an empty array is truthy and so a success, the text "200" isn't the
// number 200, and `constructor` is an inherited name, not a rule.
test.each([
  ["Kelv-web", { data: null, code: 401 }, [401, "接口出错(Trevik)"]],
  ["Kelv-web", { data: [] }, undefined],
  ["pulvo-3", { status: 0, msg: "no" }, [9999, "no"]],
  ["kelv-app-morvel", { result: "ok" }, undefined],
  ["kelvapp", { code: "200" }, [-1, "接口出错(Trevik)"]],
  ["merovo-apptrack", { ec: 0 }, undefined],
  ["merovo-unitrack", { ec: 5, f: "bad" }, [-1, "bad"]],
  ["glimra", { status: 403, msg: "no" }, [403, "no"]],
  ["constructor", {}, undefined],
])("for %s the response %j is the failure %j", (pid, response, failure) => {
  const verdict = responseJudge(pid)(JSON.stringify(response));
  expect(verdict && [verdict.errorCode, verdict.msg]).toEqual(failure);
});

// `H24a` becomes 25 hex digits, one too many for the first rule, so no `$pid` arises and the rule
// for events finds nothing either.
test.each([
  ["/apps/H24", "/apps/$pid"],
  ["/apps/H24a/events/H24", "/apps/H24a/events/H24"],
  ["/apps/H24/channels/H24", "/apps/$pid/channels/$id"],
  ["/apps/H24/events/H24/x", "/apps/$pid/events/$id/x"],
  ["/platform/H24/channels/list/H24", "/platform/$pid/channels/list/$id"],
  ["/platform/H24/error_types/list/1700000000000", "/platform/$pid/error_types/list/$id"],
  [
    "/platform/H24/function/events/detail/H24/numberic/",
    "/platform/$pid/function/events/detail/$id/numberic",
  ],
  ["/platform/H24/function/conversion/H24", "/platform/$pid/function/conversion/$id"],
  ["/platform/H24/board/A32/addreport", "/platform/$pid/board/$id/addreport"],
  ["/platform/H24/analysis/funnel/detail/fu_A32", "/platform/$pid/analysis/funnel/detail/fu_$id"],
  ["/platform/apps/group_trend/H24", "/platform/apps/group_trend/$id"],
  ["/platform/integration/stlq_logs/H24", "/platform/integration/stlq_logs/$id"],
])("%s counts as %s", (path, pattern) => {
  // `0aF` eight times makes 24 hex digits in mixed case, `z9` sixteen times 32 characters.
  const withIds = (text: string) => text.replace(/H24/g, "0aF".repeat(8)).replace(/A32/g, "z9".repeat(16));
  // The expected side is filled in too, for the row that must stay unchanged.
  expect(toRoutePattern(withIds(path))).toBe(withIds(pattern));
});
