// What a server would have written into the document, for shells that get it with their page data.
import type { PageInfo } from "../../../pagedata/api";
import { callBridge } from "../../../shared/apps/call-bridge";
import { element } from "../../../shared/markup";
import { asRecord, asString } from "../../../shared/values/objects";
import { appVersion, isIos } from "../lifecycle/device-rules";

const defaultShareBizId = "2688";

export function setTitle(pageInfo: PageInfo) {
  const title = asString(pageInfo.title);
  if (!title) return;
  const heading = document.querySelector("h1.mui-header-title");
  if (heading) heading.textContent = title;
  if (!document.querySelector("title")) return;
  document.title = title;
  // There, the title bar doesn't follow the document.
  if (isIos() && appVersion("LMR")) callBridge("LMRBZQWindow", "setTitle", { title });
}

/** The style sheets of a theme's markup. Nothing of it runs. */
export function themeElements(markup: string) {
  const template = element("template");
  template.innerHTML = markup;
  const sheets = Array.from(template.content.querySelectorAll("style, link[rel=stylesheet]"));
  for (const sheet of sheets) {
    for (const { name } of Array.from(sheet.attributes))
      if (name.startsWith("on")) sheet.removeAttribute(name);
  }
  return sheets;
}

/** The meta elements from which the app fills its share panel. */
export function shareElements(pageInfo?: PageInfo) {
  const { shareTitle, shareInfo, shareImgUrl, bizId } = asRecord(pageInfo?.customConfig?.shareConfig);
  if (window.__isZcache !== true || !shareTitle || !shareInfo || !shareImgUrl) return [];
  if (appVersion("VNDQ")) {
    return Object.entries({
      "BZQ.Meta.Share.Targets": "all",
      "BZQ.Meta.Share.Title": shareTitle,
      "BZQ.Meta.Share.Image": shareImgUrl,
      "BZQ.Meta.Share.Text": shareInfo,
      "BZQ.Meta.Share.BizId": bizId || defaultShareBizId,
    }).map(([id, value]) => element("meta", { id, value }));
  }
  if (!appVersion("LMR")) return [];
  return Object.entries({
    "mobile-image": shareImgUrl,
    "pc-image": shareImgUrl,
    "share-title": shareTitle,
    "share-intro": shareInfo,
  }).map(([name, content]) => element("meta", { name, content }));
}
