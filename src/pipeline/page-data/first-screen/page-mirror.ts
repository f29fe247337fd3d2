import type { PageDocument } from "../../../pagedata/api";
import type { PageInfoMirror } from "../../../platform/contracts/page-info";
import { globalScope } from "../../../shared/runtime";

/** Module code has no access to the store: it finds the page's information in `$mosaiko` and `__pvuuid`. */
export function mirrorPageInfo({ pageInfo = {}, fri, pvuuid }: PageDocument = {}) {
  if (!pageInfo.fri && fri) pageInfo.fri = fri;
  pageInfo.__pvuuid = globalScope.__pvuuid = pvuuid;
  const mirror: PageInfoMirror = { ...globalScope.$mosaiko, ...pageInfo };
  const { campaignPageId } = pageInfo;
  if (campaignPageId) mirror.forceDynamicParams = { ...mirror.forceDynamicParams, zvh_pid: campaignPageId };
  globalScope.$mosaiko = mirror;
}
