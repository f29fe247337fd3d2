import { itemHost, mallDomain } from "../../../src/shared/settings/sites.ts";

// Hosts that pages learn only from the item's data.
export const orderHost = `buy.m.${mallDomain}`;
export const orderPath = "/order/confirmOrderWap.htm";
export const descriptionHost = `desc.${mallDomain}`;

export const questionsUrl = (itemId: string) => `//${itemHost}/questions.htm?id=${itemId}`;
export const supportUrl = `//${itemHost}/support.htm`;
