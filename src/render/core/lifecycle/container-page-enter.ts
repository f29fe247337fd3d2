// Inside the progressive container, each time that it shows the page is a page view, which its own analytics log.
import type { PageInfo } from "../../../pagedata/api";
import { callBridge } from "../../../shared/apps/call-bridge";
import { attempt } from "../../../shared/guarded";
import { withoutSecretParameters } from "../../../shared/reporting/secret-parameters";
import { Url } from "../../../shared/urls/url";
import type { UnknownRecord } from "../../../shared/values/objects";

/** Has the container say when it shows the page and when it hides it. */
export function watchContainer(onAppear: () => void, onDisappear: () => void) {
  callBridge("TavrixJSBridge", "Tavrix.registerOnPageAppear", {});
  callBridge("TavrixJSBridge", "Tavrix.registerOnPageDisappear", {});
  document.addEventListener("onTAVRIXPageAppear", onAppear);
  document.addEventListener("onTAVRIXPageDisappear", onDisappear);
}

interface PageEntry extends Pick<PageInfo, "spma" | "spmb"> {
  pageUrl: string;
  /** Default: the URL's origin and path. */
  pageName?: string;
  isReturning?: boolean;
  /** Over all other parameters. */
  extraParams?: UnknownRecord;
}

/** The two page generations spell the name of the container's analytics differently. */
export function enterContainerPage(analytics: "Gavello" | "gavello", entry: PageEntry) {
  const send = (method: string, params: object) =>
    callBridge("TavrixJSBridge", `${analytics}.${method}`, JSON.stringify(params));
  const url = withoutSecretParameters(entry.pageUrl);
  const { origin, pathname, params: query } = new Url().parse(url);
  const { spm, ...otherParams } = query;

  // These go first, so that the analytics can add them to the page view.
  attempt(() => {
    for (const source of trafficSources(query)) send("updatePageGvlqparam", source);
  }, console.error);

  const params = {
    "spm-cnt": `${entry.spma}.${entry.spmb}.0.0`,
    ...(spm ? { "spm-url": spm } : undefined),
    ...otherParams,
    ...(entry.isReturning && { isbk: 1 }),
    _toGVLQ: 2,
    autosend: "1",
    url,
    ...entry.extraParams,
  };
  send("pageEnter", { pageName: entry.pageName || origin + pathname, params });
}

function trafficSources(query: UnknownRecord) {
  const referral: UnknownRecord = {};
  for (const name of ["bc_fl_src", "orvq_trackid", "zvh_adlume"])
    if (query[name]) referral[name] = query[name];
  const sources = Object.keys(referral).length ? [referral] : [];

  const { scm = "", pvid = "", track_params = "" } = query;
  if (scm || pvid || track_params) {
    sources.push({ pre_url: `scm=${scm}&pvid=${pvid}&track_params=${track_params}` });
  }
  return sources;
}
