import { globalScope } from "../../shared/runtime";
import { isObject } from "../../shared/values/objects";
import type { ScreenSource } from "../client/types";
import type { PageDocument } from "../page-document";
import { requestSources } from "./data-sources";
import { toDraft } from "./draft";
import type { Context, ServiceParams } from "./types";
import { pageSteps, Workflow } from "./workflow";

export { Workflow };

/**
 * The page-data service, run in the page. Each call starts from a fresh copy of the page's information; what
 * connects the screens travels in the parameters, as it would to a server.
 */
export default class BrowserDataService implements ScreenSource<ServiceParams> {
  private baseFlags = { isFrontEndBuild: true, previewEnv: globalScope.__systemPreviewEnv };

  constructor(private getLocalPageInfo: () => Promise<PageDocument>) {}

  getFirstScreenData(params: ServiceParams = {}) {
    // In the caller's own object: it makes the parameters of later screens from that.
    if (typeof params.cookie === "string") params.cookie = parseCookies(params.cookie);
    return this.getFellowScreenData(params);
  }

  async getFellowScreenData(params: ServiceParams = {}) {
    params.query ??= params.pageUrlParams;
    const draft = toDraft(await this.getLocalPageInfo());
    const context: Context = {
      ...this.baseFlags,
      ...params,
      // A copy, since redirects write into it.
      query: { ...params.query },
      cookie: isObject(params.cookie) ? params.cookie : {},
      getResFromDataSource: (requests) => requestSources(context, requests),
    };
    return new Workflow(pageSteps).handle(draft, context);
  }
}

function parseCookies(text: string) {
  const cookies: Record<string, string> = {};
  for (const pair of text.split(";")) {
    const [name = "", value, surplus] = pair.split("=");
    if (value !== undefined && surplus === undefined) cookies[name] = value;
  }
  return cookies;
}
