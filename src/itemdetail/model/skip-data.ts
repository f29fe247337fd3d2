// Fetching the skip data again, for another area, address or store.
import { param } from "../../service/fetch/query-tool";
import { skipDataHost } from "../../shared/settings/item-detail";
import { appendQuery } from "../../shared/urls/query";
import { isObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { closeGaps, gateway, getJsonp, pageQuery, queryValue } from "../kit";
import type { Apis, SkipData } from "./documents";
import type { Id, Params } from "./sku-types";

interface SkipRequest {
  itemId?: Id;
  scene: string;
  apis: Apis;
  params: Params;
}

const ownScenes = ["lumeria", "miniBuy"];
/** Of the page's query, the service gets all but these. A link mustn't choose among the buyer's addresses. */
const ignoredKeys = ["id", "spm", "utparam", "pvid", "scm", "addressId"];
const placeKeys = ["areaId", "addressId", "storeId", "freezerId"];

export const namesPlace = (params: Params) => placeKeys.some((key) => params[key]);

export function placeOf(params: Params) {
  const place: Params = {};
  for (const [key, value] of Object.entries(params)) if (value && placeKeys.includes(key)) place[key] = value;
  return place;
}

/** Services also answer with a refusal, which is an object too. Of a place that isn't served, some only say so. */
const isSkipData = (response: unknown): response is SkipData =>
  isObject(response) && (isObject(response.skuCore) || isObject(response.trade));

/** Undefined when the request fails or is refused. */
export const fetchSkipData = (request: SkipRequest) =>
  ownScenes.includes(request.scene) ? fromSkipService(request) : fromGateway(request);

function fromSkipService({ itemId, apis, params }: SkipRequest): Promise<SkipData | undefined> {
  const query = pageQuery();
  const replaced = namesPlace(params) ? [...ignoredKeys, ...placeKeys] : ignoredKeys;
  for (const key of replaced) delete query[key];
  const { gravimoParams, ...others }: Params = { ...query, itemId, ...params };
  // Else a link could name the global that the response calls, and that the request overwrites.
  for (const key of Object.keys(others)) if (key.endsWith("callback")) delete others[key];
  const url = (apis.skipEsi || `//${skipDataHost}/mobile/queryH5Detail.htm`).replace(/^https?:/, "");
  // The service wants this value as it is; only what would end it is escaped.
  const verbatim = gravimoParams
    ? `&gravimoParams=${String(gravimoParams).replace(/[&#]/g, encodeURIComponent)}`
    : "";
  return getJsonp(appendQuery(url, param(others) + verbatim), {}, undefined, isSkipData);
}

async function fromGateway({ itemId, scene, params }: SkipRequest): Promise<SkipData | undefined> {
  try {
    const { data } = await gateway().request<{ ModuleDatas?: { apiStack?: { value?: string } } }>({
      api: "gatx.lumeria.detail.getcommondetail",
      v: "1.0",
      data: { itemId, exParams: JSON.stringify({ scene, ...params }), id: itemId, isCommonDetail: true },
      ecode: 1,
      ttid: queryValue("ttid") || "2017@vendaro_h5_6.6.0",
    });
    const skipData = parseJson(data?.ModuleDatas?.apiStack?.value);
    closeGaps(skipData);
    return isSkipData(skipData) ? skipData : undefined;
  } catch {
    return undefined;
  }
}
