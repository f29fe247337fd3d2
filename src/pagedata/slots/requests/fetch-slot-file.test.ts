import { expect, test } from "vitest";
import { fileOf } from "./fetch-slot-file";
import { createSlotItem } from "./slot-request";

test.each([
  [{ resId: "12-ab", device: "phone", backupParams: ["device"] }, "12-ab/device=phone", "12_ab_device_phone"],
  [{ resId: "b,a" }, "a/b", "a,b"],
  [{ appId: 7, b: "x/y", a: 1, c: "", backupParams: ["b", "a", "c"] }, "7/a=1/b=x/y", "7_a_1_b_x/y"],
  [{ resId: "7", a: "../../x?", backupParams: "a" }, "7/a=..%2F..%2Fx%3F", "7_a_../../x?"],
  [{ resId: "../7" }, "..%2F7", "../7"],
])("the fallback file for %j", (params, path, name) => {
  expect(fileOf({ requestItem: createSlotItem(params), reqSource: "srtv" })).toEqual({
    url: `//sortavi.orvqcdn.com/bottom/${path}/data.jsonp`,
    callbackName: `callback_${name}`,
  });
});
