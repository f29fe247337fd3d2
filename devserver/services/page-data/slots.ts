import { goods } from "../../fixtures/goods.ts";
import type { Marketplace } from "../../server/api.ts";

/** The campaign page's slots, by id. Other services add theirs as `slots`. */
const campaignSlots: Record<string, unknown[]> = {
  "20261201": goods(6, 14),
  "20261202": goods(32, 12),
  "20261203": goods(44, 6),
};

interface SlotResponse {
  resId: string;
  success: boolean;
  /** The content comes from the service's own backup. */
  bottom: boolean;
  data: unknown[];
}

export function slotResponse(resId: string, slots = campaignSlots): SlotResponse | undefined {
  const data = Object.hasOwn(slots, resId) ? slots[resId] : undefined;
  return data && { resId, success: true, bottom: false, data };
}

export function findSlot({ services }: Marketplace, id: string) {
  return slotResponse(
    id,
    Object.assign({}, campaignSlots, ...[...services.values()].map(({ slots }) => slots)),
  );
}

/** The responses for slot ids that are joined by ",". Unknown ones are left out. */
export function slotResponses(marketplace: Marketplace, ids: string) {
  const slots = ids.split(",").flatMap((id) => findSlot(marketplace, id) ?? []);
  return Object.fromEntries(slots.map((slot) => [slot.resId, slot]));
}

const slotApi = "gatx.vendaro.sortavi.service.SrtvRecommendService.lumeria.recommend2";

/** The slot platform's own API, and those of the sources "srtv-lamp", "utcp" and "overseas". */
export const slotApis = [
  slotApi,
  "gatx.lumeria.jumbrel.core.service.route.SrtvLampService",
  "gatx.vendaro.utcp.service.RecommendService.recommend2.ak.common",
  "gatx.tropika.hippalon.service.SrtvRecommendService.recommend2",
];

/** What stands in a document where the page has to get the slot's content itself. */
export const slotTag = (appId: string, device: string) => [
  { __data_source: "srtv", __data_url: slotApi, __data_param: { appId, device, backupParams: "device" } },
];
