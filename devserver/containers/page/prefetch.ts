import { pageDataApi } from "../../../src/pipeline/page-data/page-data-request";
import { askGateway, isSuccess } from "./ask-server";

/** The first screen of the page that is opening, as the app fetches it ahead of the page's own request. */
export async function prefetchedPage(data: object = {}) {
  const answer = await askGateway({
    api: pageDataApi,
    data: { url: location.href, device: "phone", ...data },
  });
  if (!isSuccess(answer)) throw answer;
  return answer;
}
