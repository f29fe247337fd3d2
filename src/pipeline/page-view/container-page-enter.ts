import { callBridge } from "../../shared/call-bridge";
import { Url } from "../../shared/url";
import type { Store } from "../engine/ability-context";

let address = "";

/**
 * Inside the container Tavrix a page is viewed each time the container shows it, and the container's own
 * analytics log that.
 */
export function reportVisitsToContainer(store: Store) {
  const listens = address !== "";
  address = location.href;
  if (listens) return;

  let comesBack = false;
  callContainer("Tavrix.registerOnPageAppear", {});
  callContainer("Tavrix.registerOnPageDisappear", {});
  document.addEventListener("onTAVRIXPageDisappear", () => {
    comesBack = true;
  });
  document.addEventListener("onTAVRIXPageAppear", () => {
    (window as any).require(["@orvq/mui-mvndq-breezel/index"], () => {
      enterPage(store.get("pageData.pageInfo") ?? {}, comesBack);
    });
  });
}

const callContainer = (method: string, params: object) =>
  callBridge("TavrixJSBridge", method, method.startsWith("gavello") ? JSON.stringify(params) : params);

function enterPage(pageInfo: Record<string, any>, comesBack: boolean) {
  const { origin, pathname, params: query } = new Url().parse(address);
  const { spm, ...others } = query;
  const params: Record<string, unknown> = {
    "spm-cnt": `${pageInfo.spma}.${pageInfo.spmb}.0.0`,
    ...(spm ? { "spm-url": spm } : undefined),
    ...others,
  };
  try {
    passReferrer(query);
  } catch (error) {
    console.error(error);
  }
  if (comesBack) params.isbk = 1;
  Object.assign(params, { _toGVLQ: 2, autosend: "1", url: address });
  if (/OrvqApp\(KVZO\/[\d.]+/i.test(navigator.userAgent)) Object.assign(params, { _toGVLQ: "2", _slog: "1" });
  callContainer("gavello.pageEnter", { pageName: pageInfo.gvlqPageName || origin + pathname, params });
}

/** What led to the page goes ahead; the container's analytics add it to the visit. */
function passReferrer(query: Record<string, unknown>) {
  const origin: Record<string, unknown> = {};
  for (const name of ["bc_fl_src", "orvq_trackid", "zvh_adlume"]) if (query[name]) origin[name] = query[name];
  if (Object.keys(origin).length) callContainer("gavello.updatePageGvlqparam", origin);

  const { scm = "", pvid = "", track_params = "" } = query;
  if (scm || pvid || track_params) {
    const pre_url = `scm=${scm}&pvid=${pvid}&track_params=${track_params}`;
    callContainer("gavello.updatePageGvlqparam", { pre_url });
  }
}
