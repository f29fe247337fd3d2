import { pageDataFallbackHost } from "../../src/shared/settings/page-data.ts";
import { screenDocument } from "../page-data/documents.ts";
import { isCampaignPage } from "../page-data/page-address.ts";
import { scriptFile } from "../page-data/script-file.ts";
import type { Service } from "../service.ts";

/** Stored copies of whole screens, each under an address that says which page, device and screen it is for. */
export const service: Service = {
  hosts: [pageDataFallbackHost],
  async handle({ url }) {
    const path = decodeURIComponent(url.pathname);
    const parts = /^\/bottom\/(.+)\/device=([^/]+)(?:\/excludes=([^/]+))?\/data\.jsonp$/.exec(path);
    if (!parts) return undefined;
    const [, key = "", device = "", excludes] = parts;
    if (!isCampaignPage(Buffer.from(key, "base64").toString("latin1"))) return undefined;
    const document = await screenDocument({ device, excludes: excludes?.split(";") ?? [] });
    if (!document) return undefined;
    // A copy serves all visitors, so it belongs to no page view.
    const { pvuuid: _, ...copy } = document;
    return scriptFile(`callback_${key}_device_${device}${excludes ? `_excludes_${excludes}` : ""}`, copy);
  },
};
