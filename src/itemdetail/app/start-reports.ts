// What the page reports and registers when it starts.
import { file as affiliateTrace } from "built:affiliate-trace";
import { attempt } from "../../shared/guarded";
import { assetsHost } from "../../shared/settings/cdn";
import { globalItemHost, logChecksums } from "../../shared/settings/item-detail";
import { itemHost } from "../../shared/settings/sites";
import {
  getScript,
  inPaymentMiniProgram,
  loadModule,
  queryValue,
  recordStep,
  track,
  userAgentHas,
} from "../kit";
import type { Product } from "../model/product";
import type { App } from "./app";

/**
 * Both outcomes are recorded as a step with echo. Without window._DATA_Mdskip, an error with the
 * id and itemId of the page's query is tracked too, and window.Faultline2 gets a message if it
 * exists.
 */
export function reportSkipData() {
  if (window._DATA_Mdskip) return recordStep("gatxSuccess", {}, { echo: true });
  attempt(() =>
    window.Faultline2?.push({ msg: "skip挂了", type: "custom", sampling: 1, url: "detail_b_skip" }),
  );
  recordStep("gatxFail", {}, { echo: true });
  track("esi.err", "app.init", {
    type: "error",
    msg: `skip挂了,Id:${queryValue("id")}itemId:${queryValue("itemId")}`,
  });
}

export function traceAffiliateVisit(product: Product) {
  track("app.initRFQStat", "app.init");
  product.onLoad(["item", "seller", "scene"], ({ itemId }, { userId }, scene) => {
    // Other scenes end here, so they never fetch the trace script. window.CPS is looked up in the
    // script's callback, since it may not exist before.
    if (scene !== "lumeria") return;
    getScript(`//${assetsHost}/${affiliateTrace}`, () => {
      attempt(() => window.CPS?.trace?.({ type: 2, subtype: 2, itemid: itemId, sellerid: userId }));
    });
  });
}

export function registerServiceWorker(app: App) {
  if (!("serviceWorker" in navigator)) return;
  track("SW", "app.init");
  // These checks come after the "SW" count, which therefore takes in browsers that support workers
  // but don't get one here.
  const isInApp =
    inPaymentMiniProgram() || userAgentHas("OrvqApp(VNDQ", "OrvqApp(LMR", "OrvqApp(QZOV", "OrvqApp(TVRQ");
  const isItemPage = location.pathname === "/item.htm" && [itemHost, globalItemHost].includes(location.host);
  if (!app.isHttps() || isInApp || !isItemPage) return;
  const report = (name: string) =>
    app.tallyx(`lumeriadetail.lib.${name}`, {}, logChecksums.serviceWorker, "EXP");
  report("sw-js");
  // "sw-js" is reported before this load and "sw-js-ok" once register() has returned, so the gap
  // between the two counts shows failed loads or a throwing register.
  loadModule("detail-m/widgets/registerSW", ({ register }) => {
    register();
    report("sw-js-ok");
  });
}
