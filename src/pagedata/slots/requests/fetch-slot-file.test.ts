/*
 * Checks which file and callback name a slot's parameters lead to, from the built request down to
 * the script element.
 */
import { expect, test } from "vitest";
import { Events } from "../events";
import { serveScripts } from "./cdn-for-tests";
import { fetchSlotFile } from "./fetch-slot-file";
import { createSlotRequest } from "./slot-request";

// In the third row `c` is empty and drops out, and the names are sorted, so `a` comes before `b`.
test.each([
  [{ resId: "12-ab", device: "phone", backupParams: ["device"] }, "12-ab/device=phone", "12_ab_device_phone"],
  [{ resId: "b,a" }, "a/b", "a,b"],
  [{ appId: 7, b: "x/y", a: 1, c: "", backupParams: ["b", "a", "c"] }, "7/a=1/b=x/y", "7_a_1_b_x/y"],
  [{ resId: "7", a: "../../x?", backupParams: "a" }, "7/a=..%2F..%2Fx%3F", "7_a_../../x?"],
  [{ resId: "../7" }, "..%2F7", "../7"],
])("the fallback file for %j", async (params, path, name) => {
  // The scripts only note the callback name and deliver no data, which is why the fetch below must
  // reject.
  const callbackNames: string[] = [];
  const files = serveScripts(() => (callbackName) => callbackNames.push(callbackName));
  const { requestItems } = createSlotRequest({}, params, {}, {});
  const wanted = { requestItem: requestItems[0], reqSource: "srtv" };
  await expect(fetchSlotFile(wanted, {}, new Events())).rejects.toThrow();
  expect(files).toEqual([`//sortavi.orvqcdn.com/bottom/${path}/data.jsonp`]);
  expect(callbackNames).toEqual([`callback_${name}`]);
});
