// Opens the mall's app, and moves on to its download when it isn't there.
import { element } from "../../../shared/markup";
import { mallAppPackage } from "../../../shared/settings/app-wake";
import { appendQuery } from "../../../shared/urls/query";
import { isSafeUrl, navigate } from "../../../shared/urls/safe-url";
import { asRecord } from "../../../shared/values/objects";
import { copyText } from "../../common/copy-text";
import { pixelCode } from "../page-data";
import { createPixel } from "../pixel";
import { getLastestSellerApp, requestDeepLinkToken } from "../requests";
import env from "./env";

export { getLastestSellerApp };

interface CallConfig {
  nativeUrl: string;
  downloadUrl: string;
  disableDownload?: boolean;
  downloadOnly?: boolean;
  /** The visitor has come for a shop's own app. */
  isShopGuide?: boolean;
  shopGuideDownloadUrl?: string;
}

const { userAgent } = navigator;
const { isIOS, query } = env;
const openTimeoutMs = isIOS ? 800 : 1500;
/** Timers stand still while another app has the screen; one that is this late means that it had. */
const suspendedMs = 3500;
const downloadDelayMs = 200;
const sellerAppPollMs = 1000;
const maxSellerAppPolls = 4;

export const osVersion = env.osVersion.replace(/\..*/, "");
export const safariVersion = isIOS ? safariMajor() : -1;
export const beaconry = createPixel(query.clk1);

function safariMajor() {
  const [, major = ""] = /version\/(\d+)/i.exec(userAgent) ?? [];
  return /safari/i.test(userAgent) ? major : "";
}

let config: CallConfig | undefined;
let tokenRequest: Promise<string> | undefined;

/** The browser itself, not a web view that is built on it. */
const isBrowser = (name: string) =>
  new RegExp(name, "i").test(userAgent) &&
  !new RegExp(`Version/\\d+(\\.\\d+){1,2} ${name}/`, "i").test(userAgent);
export const isChrome = () => isBrowser("Chrome");
export const isIosChrome = () => isBrowser("CriOS");

/** What the page does by itself: open the app, else download it. */
export function call(given: CallConfig) {
  config = given;
  if (query.shopId && env.isAndroid) findSellerApp(given);
  if (!given.downloadOnly && query.needCall) callApp(given.nativeUrl);
  if (given.disableDownload || !query.needDownload) return;
  testCallAppSucc(() =>
    setTimeout(() => {
      if (given.isShopGuide) awaitSellerApp(given);
      else if (!env.inMallApp && given.downloadUrl) callAppStore();
    }, downloadDelayMs),
  );
}

function findSellerApp(given: CallConfig) {
  given.isShopGuide = true;
  getLastestSellerApp(query.shopId, (url) => {
    if (!isSafeUrl(url)) return;
    given.shopGuideDownloadUrl = url;
    for (const link of document.querySelectorAll(".j_AndroidDownload")) link.setAttribute("href", url);
  });
}

function awaitSellerApp(given: CallConfig, pollsLeft = maxSellerAppPolls) {
  setTimeout(() => {
    if (given.shopGuideDownloadUrl) navigate(given.shopGuideDownloadUrl);
    else if (pollsLeft > 1) awaitSellerApp(given, pollsLeft - 1);
  }, sellerAppPollMs);
}

export function callApp(url: string) {
  if (!url || !isSafeUrl(url)) return;
  if (isIOS && Number(osVersion) >= 9) navigate(url);
  else if (isChrome()) openIntent(url.replace(/^\/\//, `${location.protocol}//`));
  else openInFrame(url);
}

/** Without the app the new window would stay empty, so it gets this page, marked not to try again. */
function openIntent(url: string) {
  const [scheme = "", ...rest] = url.split("://");
  // The URL may come from the visitor's link, and a ";" would add fields to the intent.
  if (query.noInvoke || !/^[a-z]+$/i.test(scheme)) return;
  const opened = window.open(
    `intent://${rest.join("://")}#Intent;scheme=${scheme};package=${mallAppPackage};end`,
  );
  if (opened) opened.location.href = appendQuery(location.href, "noInvoke");
}

function openInFrame(src: string) {
  const add = () =>
    document.body.append(element("iframe", { id: "J_RedirectNativeFrame", hidden: true, src }));
  if (document.body) add();
  else setTimeout(add);
}

/** Calls back if the attempt that has just started leaves the page in sight. */
export function testCallAppSucc(onFailure: () => void) {
  const start = Date.now();
  setTimeout(() => {
    const { hidden, mozHidden, msHidden, webkitHidden } = asRecord(document);
    if ((hidden ?? mozHidden ?? msHidden ?? webkitHidden) || Date.now() - start >= suspendedMs) return;
    if (!config?.downloadOnly) beaconry(pixelCode("notOpened"), query.beaconry);
    onFailure();
  }, openTimeoutMs);
}

/** From iOS 10 on the visitor is to tap the button, since only a tap may copy the token. */
export const needsTokenCopy = () => isIOS && Number(osVersion) >= 10;

export function callAppStore() {
  const goToStore = () => config?.downloadUrl && navigate(config.downloadUrl);
  if (!needsTokenCopy() || !document.querySelector(".btn-download")) goToStore();
  else if (isIosChrome()) copyTokenOnDownload().catch(goToStore);
}

const copyToken = ({ currentTarget }: Event) => {
  if (currentTarget instanceof HTMLElement)
    copyText(currentTarget.dataset.clipboardText ?? "").catch(() => {});
};

/** Makes the download button copy the deep-link token too. Rejects when the request fails. */
export async function copyTokenOnDownload() {
  tokenRequest ??= requestDeepLinkToken(env.queryText);
  let token: string;
  try {
    token = await tokenRequest;
  } finally {
    tokenRequest = undefined;
  }
  const button = document.querySelector<HTMLElement>(".btn-download");
  if (!token || !button) return;
  button.classList.add("J_downloadBtn");
  button.dataset.clipboardText = token;
  button.addEventListener("click", copyToken);
}
