import { expect, test } from "vitest";
import { check, validate } from "./classifier";

const url = "https://www.vendaro.com/check";

test.each([
  [{ ret: ["SUCCESS::"], url }, true, ""],
  [{ ret: ["RGV587_ERROR::SM"], url }, false, ""],
  [{ ret: ["RGV587_ERROR::SM"] }, true, ""],
  [`{"assist_flag":1,"url":"${url}"}`, false, ""],
  [{ a_flag_b: 1, url }, false, ""],
  ["<!--rgv587_flag:sm--> url", true, ""],
  ["FAIL_SYS_TRAFFIC_LIMIT", false, "limit"],
  ["fail_sys_traffic_limit", true, ""],
  [undefined, true, ""],
])("%j is valid: %s", (response, valid, type) => {
  expect(validate(response)).toEqual({ valid, type });
});

test("a valid response is handed back by the callback form only", async () => {
  const response = { ret: ["SUCCESS::"], client: {} };
  // As some request clients leave it.
  response.client = { response };
  expect(await check(response)).toEqual({ valid: true });
  expect(await new Promise((resolve) => check(response, "", resolve))).toEqual({
    valid: true,
    data: response,
  });
});
