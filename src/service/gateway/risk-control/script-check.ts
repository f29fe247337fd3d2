import { attempt } from "../../../shared/guarded";
import { requestImage } from "../../../shared/network/beacon";
import { riskReportHost } from "../../../shared/settings/risk-control";
import { secureScheme } from "../../../shared/settings/url-parts";
import { isRefused, mayRetry } from "../retries";
import { retryWith } from "../transmit";
import type { ClientRequest } from "../types";

const riskModules = ["fy", "stlq", "uab", "hmxq", "ns", "et"] as const;
const maxHrefLength = 128;

/** When the response asks which scripts of the risk service run on the page: reports that to the service. */
export async function checkScripts(request: ClientRequest) {
  const response = request.options.retJson!;
  const { uuid, serid } = response;
  if (!isRefused(response, /CHECKJS_FLAG/) || !uuid || !serid) return;
  await retryWith(request, async () => {
    if (!mayRetry(request, "scriptCheck")) return;
    attempt(
      () => {
        const image = requestImage(reportUrl(uuid, serid));
        document.body?.append(image);
      },
      (error) => console.error("上报异常", error),
    );
    return [];
  });
}

/** The service reads all values unencoded. */
function reportUrl(uuid: unknown, serid: unknown) {
  let url = `${secureScheme}//${riskReportHost}/ts?ext=200&uuid=${uuid}&serid=${serid}`;
  url += `&wardelo=${!!document._wardelo_data2}&href=${location.href.slice(0, maxHrefLength)}`;
  for (const name of riskModules) {
    const status = window[`__${name}Module`];
    if (status) url += `&${name}ModuleLoad=${status.load}&${name}ModuleInit=${status.init}`;
  }
  return url;
}

/** Each script of the risk service leaves its status on the page. */
type RiskModuleStatuses = {
  [Name in (typeof riskModules)[number] as `__${Name}Module`]?: { load?: unknown; init?: unknown };
};

declare global {
  interface Window extends RiskModuleStatuses {}
  interface Document {
    /** Set by the risk service's data collector. */
    _wardelo_data2?: unknown;
  }
}
