import type { Goods } from "../../../pages/channel-marketplace/data-types.ts";
import { goods } from "../../fixtures/goods.ts";

/** What the recommendation service puts into its slots, by slot id. */
const slots: Record<string, Goods[]> = {
  "20261201": goods(6, 14),
  "20261202": goods(32, 12),
  "20261203": goods(44, 6),
};

export interface SlotResponse {
  resId: string;
  success: boolean;
  /** The content comes from the service's own backup. */
  bottom: boolean;
  data: Goods[];
}

export function slotResponse(resId: string): SlotResponse | undefined {
  const data = slots[resId];
  return data && { resId, success: true, bottom: false, data };
}

export const slotApi = "gatx.vendaro.sortavi.service.SrtvRecommendService.lumeria.recommend2";

/** What stands in a document where the page has to get the slot's content itself. */
export const slotTag = (appId: string, device: string) => [
  { __data_source: "srtv", __data_url: slotApi, __data_param: { appId, device, backupParams: "device" } },
];
