import { b2bMobileHost } from "../../shared/settings/b2b";
import { secureScheme } from "../../shared/settings/url-parts";
import { joinPairs } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import type { Page } from "../common/page";

export const mobileSiteOrigin = `${secureScheme}//${b2bMobileHost}`;

/** Asks the drainage service how the app is promoted to this visitor on this page. Rejects unless it sends JSON. */
export async function requestStrategy(page: Page, cna: string | undefined, morePairs?: object) {
  const query = joinPairs({ spm_id: page.pageSpmKey, cna: encodeText(cna), ...morePairs });
  const response = await fetch(`${mobileSiteOrigin}/drainage/strategy?${query}`);
  return asRecord(asRecord(await response.json()).data);
}
