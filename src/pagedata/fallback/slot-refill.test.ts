/*
 * Checks which id of a tag decides the content that `requestSlot` returns: with both ids present,
 * `resId` wins over `appId`.
 */
import { expect, test, vi } from "vitest";
import { ChannelDynamic } from "../slots/channel-dynamic";
import { requestSlot } from "./slot-refill";

test.each([
  [{ appId: 7 }, "7"],
  [{ resId: "9" }, "9"],
  [{ appId: 7, resId: "9" }, "9"],
])("a tag with %j gets the content of the slot %s", async (params, slotId) => {
  // Answers under whatever id it is asked for, so the expected `data` shows which id was sent.
  const request = async ({ data }: { data: { appId: string } }, success: (response: object) => void) =>
    success({
      ret: ["SUCCESS::"],
      data: { resultValue: { [data.appId]: { success: true, data: [data.appId] } } },
    });
  vi.stubGlobal("lib", { gatx: { request, config: {} } });
  const tag = { __data_source: "srtv", __data_param: params };
  expect(await requestSlot(async () => ({ ChannelDynamic }), tag, {})).toMatchObject({ data: [slotId] });
  vi.unstubAllGlobals();
});
