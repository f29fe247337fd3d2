// The ways out of the page for a buy: a form, a link, the app's own order sheet, a brand's mini-program.
import { callBridge } from "../../shared/apps/call-bridge";
import { attempt } from "../../shared/guarded";
import { globalItemHost, marketplaceH5Host, marketplaceMainHost } from "../../shared/settings/item-detail";
import { secureScheme } from "../../shared/settings/url-parts";
import { decodeSafely } from "../../shared/urls/query";
import { isSafeUrl, navigate } from "../../shared/urls/safe-url";
import { asRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import {
  element,
  inCashBackApp,
  inPaymentMiniProgram,
  openWindow,
  record,
  recordMiniBrand,
  recordStep,
  stepLogkey,
  toast,
  track,
  userAgentHas,
  withMiniProgram,
} from "../kit";
import type { Apis, DetailData, SkipData, Tags, Trade } from "../model/documents";
import type { FeTrade, ProductValues } from "../model/named-values";
import { splitAtFirst } from "../model/sku-pairs";
import type { Params } from "../model/sku-types";
import { customizationUrl, encodeParams } from "./order-parameters";
import type TradeModule from "./trade-module";

/** How the last step of a buy is called, by the page and by other teams' modules. */
export type StepArguments = [
  scene: string,
  /** Their `exParams` is JSON by now. */
  params: Params,
  detailData: DetailData,
  skipData: SkipData,
  trade: Trade,
  feTrade: FeTrade,
  tags: Tags,
  /** The buyer wants it by post, not from a pickup point. */
  postMarker: "post" | undefined,
  apis: Apis | undefined,
  userInfo: ProductValues["userInfo"],
  bizCode: string,
];

type Purchase = ReturnType<typeof purchaseOf>;

const purchaseOf = (
  ...[scene, params, detailData, , trade, feTrade, tags, postMarker, apis, userInfo, bizCode]: StepArguments
) => ({ scene, params, detailData, trade, feTrade, tags, isByPost: !!postMarker, apis, userInfo, bizCode });

const spm = "a222m.7628550.bottombar.4";
const defaultTradeType = 2;

/** The cash-back app has one order page for all cross-border items. */
const cashBackOrderUrl = () =>
  inCashBackApp() &&
  location.host === globalItemHost &&
  `${secureScheme}//${marketplaceMainHost}/order/index.html`;

function showAppTitle() {
  if (window.Orvq?.isLumeria) window.Orvq.callBreezel("LMRBZQWindow.showTitle", {});
}

function chooseOrderUrl({ params, isByPost, detailData, trade, feTrade, tags, apis }: Purchase) {
  const byType = detailData.trade?.tradeConfig ?? {};
  if (isByPost) return byType[defaultTradeType];
  if (params.customIsv === 1) return customizationUrl;
  // "savingEnery" is how the server spells it.
  const standard = tags.isSavingEnergy ? apis?.savingEnery : byType.default;
  return feTrade.buyNowUrl || trade.buyNowUrl || standard || byType[trade.tradeType ?? defaultTradeType];
}

export function submitOrderForm(module: TradeModule, ...step: StepArguments) {
  const purchase = purchaseOf(...step);
  const { scene, bizCode, feTrade } = purchase;
  recordStep("onGoToOrderPage", { scene, bizCode });
  const chosenUrl = chooseOrderUrl(purchase) ?? "";
  const params = formParams(purchase, chosenUrl);
  const url = cashBackOrderUrl() || chosenUrl;
  const isForApp = scene === "miniBuy" && params.customIsv !== 1 && !feTrade.skipNativeTrade;
  const canSubmit = !!url && isSafeUrl(url);
  const refuse = () => toast("服务异常，请稍后再试");
  if (!isForApp && !canSubmit) return refuse();

  const form = buildForm(url, params, purchase.tags.useTrade30);
  // A field named "submit" would hide the form's own.
  const submit = () => HTMLFormElement.prototype.submit.call(document.body.appendChild(form));
  track("trade.buy.click.suc", "trade.buy.click");
  if (inCashBackApp()) track("trade.buy.suc.QZOV", "trade.buy.click.suc");
  recordStep("goToOrderPage", { scene, bizCode });

  if (isForApp) {
    const order = { ...params, ...(!!params.service && { serviceId: params.service }) };
    module.buyInNative(order, canSubmit ? submit : refuse);
  } else if (scene !== "miniBuy") submit();
  else return openWindow(`${url.replace(/\?.*/, "")}?${encodeParams(params)}`, submit);
  showAppTitle();
}

function formParams({ params: given, isByPost, detailData, userInfo }: Purchase, url: string) {
  const params = { ...given };
  if (params.customIsv === 1 && params.service) params.serviceId = params.service;
  Object.assign(params, {
    "x-itemid": detailData.item?.itemId,
    "x-uid": userInfo?.userId,
    spm: params.spm || spm,
  });
  if (isByPost) {
    params.etm = "post";
    if (params.buyParam) params.buyParamEtm = params.buyParam;
    delete params.buyParam;
  }
  // A GET form replaces the query of its action, so that query travels in fields.
  const [, query] = splitAtFirst(url.replace(/#.*/, ""), "?");
  for (const pair of query?.split("&") ?? []) {
    const [name, value] = splitAtFirst(pair, "=");
    if (value) params[name] = decodeSafely(value);
    else delete params[name];
  }
  return params;
}

const entities: Record<string, string> = {
  "&amp;": "&",
  "&quot;": '"',
  "&#39;": "'",
  "&lt;": "<",
  "&gt;": ">",
};
const decodeEntities = (text: string) =>
  text.replace(/&(amp|quot|#39|lt|gt);/g, (entity) => entities[entity]!);

function buildForm(action: string, params: Params, isTrade30?: boolean) {
  const fields = Object.entries(params)
    .filter(([, value]) => value)
    .map(([name, value]) => {
      const text = name === "gravimoParams" ? decodeLiveParams(String(value)) : String(value);
      return element("input", { type: "text", name, value: isTrade30 ? decodeEntities(text) : text });
    });
  // From this character the 3.0 order page tells the form's encoding.
  if (isTrade30) fields.unshift(element("input", { type: "hidden", name: "enc", value: "\u2122" }));
  return element(
    "form",
    { method: "GET", action, hidden: true, "accept-charset": isTrade30 && "utf8" },
    ...fields,
  );
}

/** Links from live streams bring this value encoded once too often. */
function decodeLiveParams(value: string) {
  const decoded =
    value.includes("liveId") && value.includes("%40") && attempt(() => decodeURIComponent(value));
  if (decoded)
    record(stepLogkey("goToOrderWithEncodeGravimo"), "EXP", `sellerType=B&location=${location.href}`);
  return decoded || value;
}

/** The link names the place, as the form does: the order page would take the buyer's usual one. */
const orderQuery = ({ itemId, skuId, quantity, service, exParams, divisionCode }: Params, more?: Params) =>
  encodeParams({
    buyNow: true,
    _input_charset: "utf-8",
    itemId,
    skuId,
    quantity,
    service,
    ...more,
    exParams,
    ...(!!divisionCode && { divisionCode }),
  });

/** For the marketplace's sellers. */
export function followOrderLink(...step: StepArguments) {
  const { params, scene, bizCode } = purchaseOf(...step);
  const url = cashBackOrderUrl() || `//${marketplaceH5Host}/cart/order.html`;
  recordStep("goToOrderPage", { scene, bizCode });
  navigate(`${url}?_target=_blank&${orderQuery(params, { ttid: params.ttid || "vqdz_wap", spm })}`);
  showAppTitle();
}

/** The app's item page or, where there is none, its SKU sheet takes the order from here. Some apps have neither. */
export function confirmInApp({ exParams, ...params }: Params, onFailure?: () => void) {
  const order = { ...params, ...asRecord(parseJson(exParams)), forceBuyNow: true };
  callBridge("Page_Detail", "addParams", order, undefined, () => callBridge("Page_Sku", "addParams", order));
  const confirmation = userAgentHas("OrvqApp(LMR") ? {} : undefined;
  callBridge("Page_Detail", "doConfirm", confirmation, undefined, () =>
    callBridge("Page_Sku", "doConfirm", undefined, undefined, onFailure),
  );
}

export function buyInMiniBrand(params: Params) {
  recordMiniBrand("buy", params.itemId);
  const url = `${secureScheme}//${marketplaceH5Host}/awp/base/buy.htm?${orderQuery(params)}`;
  if (inPaymentMiniProgram()) navigate(url);
  else {
    withMiniProgram((my) => {
      const isInOurApp = window.Orvq?.isVendaro || window.Orvq?.isLumeria;
      if (my?.postMessage && isInOurApp) my.postMessage({ type: "navigateTo", mode: "outside", url });
      else navigate(url);
    });
  }
}
