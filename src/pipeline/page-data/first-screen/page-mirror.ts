import type { PageDocument } from "../../../pagedata/api";
import type { PageInfoMirror } from "../../../platform/contracts/page-info";

/** Module code has no access to the store: it finds the page's information in `$mosaiko` and `__pvuuid`. */
export function mirrorPageInfo({ pageInfo = {}, fri, pvuuid }: PageDocument = {}) {
  if (!pageInfo.fri && fri) pageInfo.fri = fri;
  pageInfo.__pvuuid = window.__pvuuid = pvuuid;
  const mirror: PageInfoMirror = { ...window.$mosaiko, ...pageInfo };
  const { campaignPageId } = pageInfo;
  if (campaignPageId) mirror.forceDynamicParams = { ...mirror.forceDynamicParams, zvh_pid: campaignPageId };
  window.$mosaiko = mirror;
}
