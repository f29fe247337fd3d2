/*
 * Answers a list of tagged requests by sending each to the service that its tag names, and merges
 * the responses into one record. The request functions come from the caller's parameters. Failed
 * location lookups are logged and leave an empty or undefined response, while a failure of any
 * other source rejects the whole batch.
 */
import { delay } from "../../shared/async/with-timeout";
import { ipInfoHost } from "../../shared/settings/region";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import type { DataTag } from "../slots/data-tag";
import type { ServiceParams, SourceRequest } from "./types";

const staggerMs = 110;
const ipTimeoutMs = 4000;

/** Sends each tag to its data source, one shortly after the other; resolves to the map from `reqkey` to response. */
export async function requestSources(params: ServiceParams, requests: SourceRequest[] | DataTag) {
  // Single tags are the plugins' questions to services that only servers can reach.
  if (!Array.isArray(requests)) return {};
  const responses = await Promise.all(
    requests.map(async ({ reqkey, reqdata }, index) => {
      // The first goes at once, the third after 2 × 110 = 220 ms.
      if (index) await delay(index * staggerMs);
      return { [reqkey]: await requestSource(params, reqdata) };
    }),
  );
  // If two requests share a `reqkey`, the later one in the list wins, whichever answered first.
  return asRecord(Object.assign({}, ...responses));
}

function requestSource({ fetchReq, gatxReq, dynamicReq }: ServiceParams, tag: DataTag): Promise<unknown> {
  switch (tag.__data_source) {
    case "intl-lbs": {
      const url = `//${ipInfoHost}/api/getipinfo`;
      return given(fetchReq)({ url, method: "jsonp", timeout: ipTimeoutMs, callback: "jsonp0" }).catch(
        (error) => {
          console.error("intlLbs req error", error);
          return {};
        },
      );
    }
    case "dezuvad-lbs": {
      // Stands after the spread, so it overrides an `appId` among the tag's parameters.
      const data: UnknownRecord = { ...tag.__data_param, appId: undefined };
      const request = { api: "gatx.lumeria.oic.location.old.getuserlocation", v: "1.0", ecode: 0, data };
      // The failure handler returns nothing, so the response is then undefined.
      return given(gatxReq)(request).then((response) => response.data, console.error);
    }
    default:
      return given(dynamicReq)([tag], {});
  }
}

/**
 * Throws only when a tag needs the missing function; inside the async callback above, that becomes
 * a rejection.
 */
function given<Request>(request: Request | undefined) {
  if (!request) throw new Error("the context lacks the request function for this data source");
  return request;
}
