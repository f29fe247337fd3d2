import type { PageDocument } from "../shared/page-data";
import { page } from "./page-globals";

/** Shows the page's information to module code, which knows no store: in `$mosaiko` and `__pvuuid`. */
export function mirrorPageInfo(document: PageDocument = {}) {
  const pageInfo = document.pageInfo ?? {};
  if (!pageInfo.fri && document.fri) pageInfo.fri = document.fri;
  pageInfo.__pvuuid = document.pvuuid;
  page.$mosaiko = { ...page.$mosaiko, ...pageInfo };
  page.__pvuuid = document.pvuuid;
  const { campaignPageId } = pageInfo;
  if (campaignPageId) {
    page.$mosaiko.forceDynamicParams = { ...page.$mosaiko.forceDynamicParams, zvh_pid: campaignPageId };
  }
}
