import { fireWindowEvent } from "../../../platform/window-events";
import { callBridge } from "../../../shared/apps/call-bridge";
import { element } from "../../../shared/markup";
import { apmHosts } from "../../../shared/settings/channel-pages";
import { parseQuery } from "../../../shared/urls/query";
import { isTrue } from "../../../shared/values/flags";
import { asRecord, valueAt } from "../../../shared/values/objects";
import type { Store } from "../../engine/ability-context";
import type { TimingRecord } from "../first-screen-record";

declare global {
  interface WindowEventMap {
    /** For the page's navigation bar. */
    updateArkNavbar: CustomEvent<{ shareParams: { businessId: string } }>;
  }
}

const toolModule = "@orvq/pcom-tubes--perflog-plugin/index";
const navbarDelayMs = 1000;
const testRunTaskType = 2001;
const testRunDelayMs = 500;

/** Hands the record to the page tuners' tool, where the URL or an intranet visit asks for that. */
export function runDeveloperHooks(record: TimingRecord, store: Store) {
  const { href } = location;
  if (href.includes("log_view=1")) callTool(record, { showsLog: true });
  else if (href.includes("dvmt_task_id")) reportTestTask(record);
  else {
    const { sysInfo, isBottomData } = store.get("pageData.resultValue") ?? {};
    if (isTrue(sysInfo?.isOrvqIntranet) && !isTrue(isBottomData)) offerShareReport(record);
  }
}

function callTool(record: object, { name, showsLog }: { name?: "nlgq"; showsLog?: boolean }) {
  window.require?.([toolModule], (tool) => {
    if (name && typeof tool?.[name] === "function") tool[name](record);
    else if (typeof tool?.default === "function") tool.default(record, showsLog);
  });
}

function reportTestTask(record: TimingRecord) {
  if (!location.href.includes("fwlz_debug")) return callTool(record, { name: "nlgq" });
  window.addEventListener("faultline.fsp", ({ detail }) => {
    callTool({ ...record, ssrFsp: detail.ssrTime }, { name: "nlgq" });
  });
}

/** The app's share panel gets an entry with which staff report the page's timing. */
function offerShareReport(record: TimingRecord) {
  const shareParams = { businessId: "ark_huichang_beta" };
  setTimeout(() => fireWindowEvent("updateArkNavbar", { shareParams }), navbarDelayMs);
  const instanceId = `huichang_${Date.now()}`;
  callBridge("BZQBroadcast", "createChannel", { instanceId, name: "sharingChannel" });
  document.addEventListener(`Broadcast.Message.${instanceId}`, (event) => {
    const { data, param } = asRecord(event);
    const { evt, value } = asRecord(data ?? param);
    if (evt === "share" && valueAt(value, "target") === "ark_huichang_beta_reply")
      callTool(record, { showsLog: false });
  });
}

const logViewStyle =
  "position:fixed;top:1px;left:0;z-index:10000;min-width:100vw;min-height:100vh;padding:80px 20px 20px;" +
  "background:rgba(0, 0, 0, 0.467);color:#fff;font-size:16px";

/** The earlier build shows the record itself, in a layer over the page. */
export function showLogView(record: TimingRecord, store: Store) {
  const { resultValue, pageInfo } = store.get("pageData") ?? {};
  const fields = {
    ...record,
    traceId: resultValue?.traceId,
    dynamic_amount: pageInfo?.jumbrelConfig?.firstScreenDynamicAmount,
    max_amount: pageInfo?.jumbrelConfig?.firstScreenModAmount,
    spm: `${pageInfo?.spma}.${pageInfo?.spmb}`,
  };
  const lines = Object.entries(fields).map(([name, value]) => element("p", {}, `${name}: ${value}`));
  document.body.append(element("div", { class: "log-view", style: logViewStyle }, ...lines));
}

/** In a performance test run, the earlier build uploads what the app has measured. */
export function uploadTestRun() {
  const { f2eTaskType, caseId, is_prepub } = parseQuery(location.search);
  if (Number(f2eTaskType) !== testRunTaskType) return;
  console.log("[apm-local]start-get");
  const onFailure = (failure: unknown) => console.error("[apm-local]data-err", failure);

  function upload(data: unknown) {
    console.log("[apm-local]data-res", data);
    fetch(`//${is_prepub === "true" ? apmHosts.preRelease : apmHosts.production}/api/apm/upload`, {
      method: "POST",
      mode: "cors",
      headers: { "content-type": "application/json" },
      body: JSON.stringify({ f2eTaskType: testRunTaskType, caseId, data }),
    }).catch(onFailure);
  }

  setTimeout(() => {
    if (!window.Breezel?.isAvailable) return;
    const h5Url = window.__prerender?.pre_url || location.href;
    callBridge("H5ProcedureGetterBridge", "procedureGetter", { h5Url }, upload, onFailure);
  }, testRunDelayMs);
}
