import { itemHost } from "../../../src/shared/settings/sites.ts";

// Hosts that pages learn only from the item's data.
export const orderHost = "buy.m.lumeria.com";
export const orderPath = "/order/confirmOrderWap.htm";
export const descriptionHost = "desc.lumeria.com";

export const questionsUrl = (itemId: string) => `//${itemHost}/questions.htm?id=${itemId}`;
export const supportUrl = `//${itemHost}/support.htm`;
