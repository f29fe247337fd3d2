import type { AbilityContext } from "../engine/ability-context";
import type { PageDocument } from "../shared/page-data";
import { pushTubeError } from "../shared/tube-error";
import { requestSlot } from "./slot-request";

/** The data that the service failed to get, as module id and key; other marks in the list are no data. */
function failedData({ failApp }: PageDocument) {
  const entries = Array.isArray(failApp) ? failApp.map((entry) => String(entry).split(".")) : [];
  return entries.filter((parts): parts is [string, string] => parts.length === 2);
}

export const hasFailedData = (document: PageDocument) => failedData(document).length > 0;

/** Gets what the service failed to get from the stored copies of its slots. Never rejects. */
export function refillFailedData(context: AbilityContext, document: PageDocument) {
  return Promise.all(failedData(document).map(([id, key]) => refill(context, document, id, key)));
}

async function refill(context: AbilityContext, document: PageDocument, id: string, key: string) {
  const data = document.data?.[id];
  const value = data?.[key];
  if (!data || typeof value !== "object") return;
  const tag = (Array.isArray(value) ? value[0] : value) ?? {};
  // This source's data is never had by the page itself.
  if (tag.__data_source === "rpvq") return;
  pushTubeError({
    code: "tubes_data-ability_hasFailApp",
    message: `${id}.${key} request failed in jumbrel request!`,
    data: [tag.__data_param?.appId, document.traceId, id, key],
  });
  const { resId, data: list } = await requestSlot(context, tag, { directUseBackup: true });
  if (!list?.length) {
    data._hiddenData = true;
    pushTubeError({
      code: "tubes_data-ability_failAppFailed",
      message: `${resId} request failed in resId request!`,
      data: [id, key],
    });
  }
  data[key] = list;
}
