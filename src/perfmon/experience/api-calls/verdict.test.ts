import { expect, test } from "vitest";
import { judgeResponse } from "./verdict";

test.each([
  ['{"success":"true"}', 500, false],
  ['{"success":"true","code":500}', 200, true],
  ['{"isOk":1,"ok":true}', 200, false],
  ['{"code":"SUCCESS"}', 200, true],
  ['{"code":500}', 200, false],
  ['{"code":""}', 200, false],
  ['{"status":"200","code":500}', 299, true],
  ['{"status":"ok","code":500}', 200, false],
  ["<html>", undefined, true],
  ["", -2, false],
])("%s with the status %s: %s", (response, status, success) => {
  expect(judgeResponse(response, status).success).toBe(success);
});

test("a long message is cut", () => {
  expect(judgeResponse({ errMsg: "m".repeat(80), code: 7 }, 200)).toMatchObject({
    msg: "m".repeat(50),
    code: 7,
  });
});
