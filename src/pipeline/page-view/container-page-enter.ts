import type { PageInfo } from "../../pagedata/api";
import { appToken } from "../../shared/app-token";
import { callBridge } from "../../shared/call-bridge";
import { attempt } from "../../shared/guarded";
import type { UnknownRecord } from "../../shared/objects";
import { Url } from "../../shared/url";
import type { Store } from "../engine/ability-context";

/** As it was when the page was last announced. */
let pageUrl = "";

/** Inside the container Tavrix each time that it shows the page is a page view, which its own analytics log. */
export function reportPageViewsToContainer(store: Store) {
  const isListening = pageUrl !== "";
  pageUrl = location.href;
  if (isListening) return;

  let isReturning = false;
  callBridge("TavrixJSBridge", "Tavrix.registerOnPageAppear", {});
  callBridge("TavrixJSBridge", "Tavrix.registerOnPageDisappear", {});
  document.addEventListener("onTAVRIXPageDisappear", () => {
    isReturning = true;
  });
  document.addEventListener("onTAVRIXPageAppear", () => {
    window.require?.(["@orvq/mui-mvndq-breezel/index"], () => {
      enterPage(store.get("pageData.pageInfo") ?? {}, isReturning);
    });
  });
}

/** The container's analytics take their parameters as JSON. */
const callAnalytics = (method: string, params: object) =>
  callBridge("TavrixJSBridge", `gavello.${method}`, JSON.stringify(params));

function enterPage(pageInfo: PageInfo, isReturning: boolean) {
  const { origin, pathname, params: query } = new Url().parse(pageUrl);
  const { spm, ...otherParams } = query;
  const params: UnknownRecord = {
    "spm-cnt": `${pageInfo.spma}.${pageInfo.spmb}.0.0`,
    ...(spm ? { "spm-url": spm } : undefined),
    ...otherParams,
  };
  attempt(() => sendTrafficSource(query), console.error);
  if (isReturning) params.isbk = 1;
  Object.assign(params, { _toGVLQ: 2, autosend: "1", url: pageUrl });
  if (appToken()?.name.toUpperCase() === "KVZO") Object.assign(params, { _toGVLQ: "2", _slog: "1" });
  callAnalytics("pageEnter", { pageName: pageInfo.gvlqPageName || origin + pathname, params });
}

/** Goes first, so that the container's analytics can add it to the page view. */
function sendTrafficSource(query: UnknownRecord) {
  const source: UnknownRecord = {};
  for (const name of ["bc_fl_src", "orvq_trackid", "zvh_adlume"]) if (query[name]) source[name] = query[name];
  if (Object.keys(source).length) callAnalytics("updatePageGvlqparam", source);

  const { scm = "", pvid = "", track_params = "" } = query;
  if (scm || pvid || track_params) {
    callAnalytics("updatePageGvlqparam", { pre_url: `scm=${scm}&pvid=${pvid}&track_params=${track_params}` });
  }
}
