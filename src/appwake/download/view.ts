/*
 * Builds the page's elements from the shell's data and the visit, without attaching them or
 * listening to them. The class names are the link to the other modules, which find buttons, panel
 * and loading sign by them, so a renamed class must change there too. Which parts are hidden at
 * first depends on the visit; the problem panel starts hidden for everyone.
 */
import { element } from "../../shared/markup";
import { wakeImageUrl } from "../../shared/settings/app-wake";
import { safeUrl } from "../../shared/urls/safe-url";
import type { ViewData } from "./page-data";
import type { Visit } from "./visit";

/** Banners of this size are too tall to be cut. */
const tallBannerMark = "828-1272";

const image = (src: string | undefined, width: number, height: number) =>
  element("img", { src, width, height, alt: "" });

/**
 * Quoting the URL keeps a bracket or quotation mark in it from ending `url(...)` early. Without a
 * URL the target is returned unchanged.
 */
function setBackground(target: HTMLElement, url: string | undefined) {
  if (url) target.style.backgroundImage = `url(${JSON.stringify(url)})`;
  return target;
}

export function drawView(data: ViewData, visit: Visit) {
  // The name ends up in a class, so systems other than iOS and Android share one style.
  const system = visit.isIOS || visit.isAndroid ? visit.osName : "others";
  const button = (name: string, text: string) =>
    element("button", { type: "button", class: `btn ${name}` }, text);
  // In WeChat the main content is hidden but still built, so selectors such as `.btn-download`
  // keep finding their elements. The guide is then added as the last child.
  return element(
    "div",
    { class: "mui-page-cont mui-global-biz-download" },
    element(
      "div",
      { class: `lmr-download-content lmr-download-${system}`, hidden: visit.isWechat },
      element(
        "header",
        {},
        image(data.logo, 72, 72),
        element("div", {}, element("h1", {}, data.title), element("p", {}, data.slogan)),
      ),
      element(
        "div",
        { class: "lmr-download-buttons" },
        button("btn-download", "下载LumeriaApp"),
        button("btn-open", "打开LumeriaApp"),
      ),
      drawBanner(data, visit.query.beaconry),
    ),
    drawProblemPanel(data.androidDownloadUrl || data.downloadUrl),
    visit.isWechat && drawWechatGuide(visit.isIOS),
  );
}

/**
 * When several banners match the channel, the last one is shown; when none does, the default.
 */
function drawBanner({ bannerList = [], defaultBanner }: ViewData, channel: string) {
  const images = bannerList.filter(({ beaconry }) => beaconry === channel).map(({ img }) => img);
  const loading = element("div", { class: "j_loading", role: "status", "aria-label": "加载中" });
  const banner = element("div", { class: "j_lmr-download-body" }, loading);
  // This has to come before `pop`, which takes the chosen image out of the list. With a single
  // tall banner the list would be empty afterwards and the height never set.
  if (images.some((url) => url.includes(tallBannerMark))) banner.style.height = "636px";
  return setBackground(banner, images.pop() ?? defaultBanner);
}

function drawProblemPanel(downloadUrl: string | undefined) {
  const paragraph = (...content: (Node | string)[]) => element("p", {}, ...content);
  const close = { type: "button", class: "j_lmr-down-problem-close", "aria-label": "关闭" };
  // The link carries `j_AndroidDownload` so that `findSellerApp` can later point it to a shop's
  // own package.
  const again = {
    class: "j_lmr-download-problem-download-btn j_AndroidDownload",
    href: safeUrl(downloadUrl),
  };
  return element(
    "section",
    { class: "j_lmr-download-problem", role: "dialog", "aria-label": "遇到问题", hidden: true },
    element("h2", {}, "遇到问题"),
    element("button", close, "×"),
    element("p", { class: "again" }, "下载不成功，请点击右侧按钮重新下载", element("a", again, "重新下载")),
    element("h3", {}, "找不到下载包位置"),
    paragraph("1.查看下载进度：请在通知栏中关注下载通知。", image(wakeImageUrl("help-progress"), 324, 35)),
    paragraph(
      "2.安装手机Lumeria：请在下载完成后点击apk文件安装。",
      image(wakeImageUrl("help-install"), 324, 57),
    ),
    paragraph("3.点击手机Lumeria，开始使用。"),
    element("h3", {}, "如果以上步骤未解决你的问题"),
    paragraph("请选择“在浏览器中重新打开”或前往各应用市场自行下载。"),
  );
}

/**
 * The instructions exist only within the picture, so the label repeats them for screen readers.
 */
const drawWechatGuide = (isIOS: boolean) =>
  setBackground(
    element("div", {
      class: "lmr-download-wechat",
      role: "img",
      "aria-label": "点击右上角，选择在浏览器中打开",
    }),
    wakeImageUrl(isIOS ? "wechat-ios" : "wechat-android"),
  );
