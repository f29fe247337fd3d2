import { answerSlot, type SlotAnswer, slotApi } from "../../page-data/slots.ts";
import type { GatewayApi } from "../api.ts";

export interface SlotRequest {
  /** One slot's id, or several joined by ",". */
  resId: string;
}

/** What the recommendation service has for a visitor's slots. One that it doesn't know is missing. */
export const api: GatewayApi<SlotRequest, { resultValue: Record<string, SlotAnswer> }> = {
  name: slotApi,
  answer({ resId }) {
    const answers = String(resId)
      .split(",")
      .map((id) => [id, answerSlot(id)] as const);
    return { resultValue: Object.fromEntries(answers.filter(([, answer]) => answer)) as any };
  },
};
