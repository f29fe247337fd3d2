/*
 * Draws the download page into its container and answers taps on its two buttons. Each tap starts
 * an attempt through `invoke-app`, and a timer then judges whether it failed. The failures are
 * counted separately for downloading and opening, for as long as the page lives, and from the
 * third on the shared dialog gives advice.
 */
import { navigate } from "../../../shared/urls/safe-url";
import type { ViewData } from "../page-data";
import { onTap } from "../taps";
import { drawView } from "../view";
import AppAlertDetector from "./alert-detector";
import env from "./env";
import {
  callApp,
  copyTokenOnDownload,
  isChrome,
  needsTokenCopy,
  safariVersion,
  testCallAppSucc,
} from "./invoke-app";
import tip from "./tip";

const failuresBeforeTip = 3;
const alertDelayMs = 1000;

const downloadTip = {
  title: "无法下载？",
  desc: "可能是您当前使用的App不支持直接下载Lumeria。建议在浏览器中打开本页面再尝试一下，或前往应用商店自行下载",
};
const openTip = {
  title: "无法打开？",
  desc: "可能是当前应用不支持唤起我们，建议您返回桌面手动打开LumeriaApp。别忘了，精彩好货就在前方等你~",
};

const dialog = tip();
let failedDownloads = 0;
let failedOpens = 0;

export function render(data: ViewData) {
  const root = document.querySelector(".mosaiko-app-download");
  if (!root) return;
  const view = drawView(data, env);
  // The old content goes first, so rendering again replaces the view and its listeners.
  root.textContent = "";
  root.append(view);
  // This looks up the download button in the document, so the view must be attached by now. If the
  // token can't be fetched, the button still downloads.
  if (needsTokenCopy()) copyTokenOnDownload().catch(() => {});
  onTap(view, ".btn-download", () => download(data.downloadUrl));
  onTap(view, ".btn-open", () => open(data.nativeUrl));
}

function download(url: string) {
  // In Chrome, `callApp` would hand the package's URL to the very app that is missing.
  if (url && isChrome()) navigate(url);
  else callApp(url);
  testCallAppSucc(() => {
    if (++failedDownloads >= failuresBeforeTip) dialog.show(downloadTip);
  });
  record("/lmrwap.201611.1");
}

function open(url: string) {
  const adviseIfHopeless = () => failedOpens >= failuresBeforeTip && dialog.show(openTip);
  // `safariVersion` is -1 off iOS and empty in iOS browsers that don't name a Safari version, so
  // both take the other branch.
  if (Number(safariVersion) >= 9) {
    // Safari asks first and stays in sight meanwhile. A tap counts as failed unless the question comes.
    const detector = new AppAlertDetector(() => failedOpens--);
    // The count goes up in advance, and the detector takes it back if the question appears. After
    // two failures a tap makes three: with the question it returns to 2 and no advice follows,
    // without it the dialog opens after a second.
    failedOpens++;
    callApp(url);
    setTimeout(() => {
      detector.stop();
      adviseIfHopeless();
    }, alertDelayMs);
  } else {
    callApp(url);
    testCallAppSucc(() => {
      failedOpens++;
      adviseIfHopeless();
    });
  }
  record("/lmrwap.201611.2");
}

function record(logkey: string) {
  window.tallyx?.record?.(logkey, "", `beaconry=${env.query.beaconry}`, "GET");
}
