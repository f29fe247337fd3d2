// The page that links to the mall's app point to from outside.
import "../../loader/framework/entries/amd-shim";
import { appMarketUrl, mallAppPackage } from "../../shared/settings/app-wake";
import { navigate } from "../../shared/urls/safe-url";
import { destinationOf, downloadsFor } from "./destinations";
import env from "./mods/env";
import { beaconry, call } from "./mods/invoke-app";
import tip from "./mods/tip";
import { render } from "./mods/ui";
import { type DownloadPageData, pixelCode, type pixels } from "./page-data";
import { onTap } from "./taps";

/**
 * The loading sign goes after this time, whether or not the banner has arrived.
 */
const loadingMs = 1000;
const appMarketDelayMs = 400;

const nothingToOpen = {
  title: "没有可以打开的页面",
  desc: "这个链接指向的不是我们的页面，因此没有打开。您可以打开或下载LumeriaApp，在里面查找想要的内容。",
};

const count = (name: keyof typeof pixels) => beaconry(pixelCode(name), env.query.beaconry);

/**
 * A selector that finds nothing is passed over, as when `render` had no container to draw into.
 */
function setHidden(selector: string, isHidden: boolean) {
  const found = document.querySelector<HTMLElement>(selector);
  if (found) found.hidden = isHidden;
}

/**
 * The first argument is ignored. The JSON is parsed before anything else, so malformed data throws
 * before a timer starts or a pixel is sent.
 */
function run(_element: unknown, json: string) {
  const data: DownloadPageData = JSON.parse(json);
  const { nativeUrl, webUrl, isForeign } = destinationOf(env);
  const { downloadUrl, channelUrl } = downloadsFor(data, env);
  const { lmrcTip, debug, downloadOnly } = env.query;

  // WeChat gets no attempt to open the app. It is sent to the app market after 400 ms, and
  // meanwhile sees the guide that `render` draws.
  if (env.isWechat) {
    count("shown");
    setTimeout(() => navigate(`${appMarketUrl}?pkgname=${mallAppPackage}`), appMarketDelayMs);
  } else {
    setTimeout(() => {
      setHidden(".j_loading", true);
      count("shown");
    }, loadingMs);
    // The order matters: a foreign link only brings up the dialog, and a web URL replaces the
    // attempt to open the app. With `lmrcTip` or `debug` the page stays as it is until a tap.
    if (isForeign) tip().show(nothingToOpen);
    else if (webUrl) navigate(webUrl);
    else if (!lmrcTip && !debug) call({ nativeUrl, downloadUrl, disableDownload: false, downloadOnly });
  }

  // The timers set above can't fire before this has run, so they find the elements drawn here.
  // `androidDownloadUrl` is narrowed to the channel's package, and the view falls back to
  // `downloadUrl` when it is empty.
  render({ ...data, nativeUrl, downloadUrl, androidDownloadUrl: channelUrl });
  if (env.isAndroid) startOnAndroid();
  if (env.isIOS) startOnIos();
}

function startOnAndroid() {
  const panel = ".j_lmr-download-problem";
  count("android");
  onTap(document, ".j_lmr-download-android-pack", () => {
    setHidden(panel, false);
    count("problemPanel");
  });
  onTap(document, ".j_lmr-down-problem-close", () => setHidden(panel, true));
  onTap(document, ".j_lmr-download-problem-download-btn", () => count("downloadAgain"));
  if (env.isWechat) count("wechatAndroid");
}

function startOnIos() {
  count("ios");
  onTap(document, ".j_lmr-download-ios-down-by-hand", () => count("downloadByHand"));
  if (env.isWechat) count("wechatIos");
}

// Shells call the module itself, or its `run`.
export default Object.assign(run, { run });
