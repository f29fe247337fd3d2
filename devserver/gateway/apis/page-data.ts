import type { PageDocument } from "../../../src/pipeline/shared/page-data.ts";
import { screenDocument } from "../../page-data/documents.ts";
import { isCampaignPage } from "../../page-data/page-address.ts";
import { type GatewayApi, Refused } from "../api.ts";

export interface PageDataRequest {
  /** The page's address. */
  url: string;
  device: string;
  /** Ids of the modules that the page has, joined by ";". */
  excludes?: string;
  pvuuid?: string;
}

/** One screen of a page: the modules that follow those it has. */
export const api: GatewayApi<PageDataRequest, { resultValue: PageDocument }> = {
  name: "gatx.lumeria.jumbrel.core.service.route.PageRecommendService",
  async answer({ url, device, excludes, pvuuid }) {
    if (!isCampaignPage(url)) throw new Refused("FAIL_BIZ_PAGE_NOT_FOUND::页面不存在");
    const ids = excludes ? excludes.split(";") : [];
    const document = await screenDocument({ device, excludes: ids, pvuuid });
    if (!document) throw new Refused("FAIL_BIZ_NO_MORE_MODULES::没有更多模块");
    return { resultValue: document };
  },
};
