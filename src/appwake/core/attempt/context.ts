import { appendQuery } from "../../../shared/urls/query";
import { encodeText } from "../../../shared/values/text-encoding";
import { queryOf } from "../../common/raw-query";
import type { EvokeContext, EvokeRequest, FailoverEntry, OpenType } from "../../types";
import { resetCbmqGid, setCbmqGid } from "../group-ids";
import type { Library } from "../library";
import { chooseWay } from "./choose-way";
import { evokeUrl } from "./evoke-url";

const defaultTimeoutMs = 1500;
const failoverActions = { page: 2, pageWithTarget: 3, shareCode: 4 };
const sources: Partial<Record<OpenType, string>> = {
  ulk: "cbmq_ulk",
  intent: "cbmq_intent",
  wxb: "cbmq_wxb",
};

/** Works out one attempt: its way, its target and the parameters of its link. */
export function createContext(library: Library, request: EvokeRequest): EvokeContext {
  const { isAuto, targetApp: app, failover } = request;
  const way = chooseWay(request, library.env);
  library.request = request;
  resetCbmqGid(library);
  setCbmqGid(library, request.cbmqGid);
  setCbmqGid(library, way.cbmqGid);

  const givenUrl = (isAuto ? request.autoTargetUrl : request.targetUrl) || location.href;
  const targetUrl = library.events.determineTargetUrl(givenUrl).replace(/^\/\//, "https://");
  const ulkRedirect = failoverUrl(failover?.ulk, targetUrl) ?? app.ulkRedirect;
  const flowSource = request.ctvz_fl_src || queryOf(targetUrl).get("ctvz_fl_src");
  let isPrevented = false;

  const context: EvokeContext = {
    isAuto,
    callTarget: app.name,
    trigger: request.trigger,
    type: way.type,
    callMethod: way.method,
    package: app.androidPkgName,
    protocol: app.protocol,
    path: app.path,
    popAfterAutoOpenFail: request.popAfterAutoOpenFail,
    appDownLoadUrl: app.appDownLoadUrl,
    failover,
    fallbackFailUrl: (!isAuto && failoverUrl(failover?.manualOpen, targetUrl)) || request.fallbackFailUrl,
    disableClipboard: request.disableClipboard,
    clipboardCnt: request.clipboardCnt,
    evokeExtraParams: request.extra,
    finalTargetUrl: targetUrl,
    timeout: Number(request.timeout) || defaultTimeoutMs,
    params: {
      [app.targetUrlKey]: encodeText(targetUrl),
      ...(flowSource && { ctvz_fl_src: flowSource }),
      ...(!isAuto && request.extraProtocolParams),
    },
    preventDefault() {
      isPrevented = true;
    },
    isPrevent: () => isPrevented,
    toString: () => evokeUrl(context, { ulkPath: app.ulkPath, ulkRedirect }),
  };
  library.events.fire("setEvokeParam", context);
  library.request = undefined;
  delete context.params.source;
  context.params.source = sources[way.type] ?? "cbmq_dp";
  return context;
}

function failoverUrl(entry: FailoverEntry | undefined, targetUrl: string) {
  if (!entry?.url) return undefined;
  const action = Number(entry.action);
  if (action === failoverActions.page) return entry.url;
  return action === failoverActions.pageWithTarget
    ? appendQuery(entry.url, `targetUrl=${encodeText(targetUrl)}`)
    : undefined;
}

/** If this attempt fails, the visitor is to get a share code. */
export const endsInShareCode = ({ isAuto, callTarget, failover }: EvokeContext) =>
  !isAuto && callTarget === "vendaro" && Number(failover?.manualOpen?.action) === failoverActions.shareCode;
