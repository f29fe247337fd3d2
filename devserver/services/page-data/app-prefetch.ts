import { callGateway, isSuccess } from "../apps/page/app-server.ts";
import { pageDataApi } from "./page-data-api.ts";

/** Runs on the page: the first screen of the page that is opening, as the app prefetches it. */
export async function prefetchFirstScreen(data: object = {}) {
  const response = await callGateway({
    api: pageDataApi,
    data: { url: location.href, device: "phone", ...data },
  });
  if (!isSuccess(response)) throw response;
  return response;
}
