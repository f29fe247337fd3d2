/*
 * Tells analytics and the SDK that the application shows another page, and adds positions to
 * links. `switchRoute` derives the page's settings from a route and passes them to `switchPage`,
 * which sends the page view and then switches the SDK's page. Page ids and route positions come
 * from the page configuration in the shared logger state, read anew on each call, so it should be
 * set before the first switch.
 */
import { StatoraWeb } from "../../../analytics/api";
import { attempt } from "../../../shared/guarded";
import { metaContent } from "../../../shared/meta-tags";
import { readMember } from "../../../shared/reporting/error-events";
import { spmDocsUrl, spmToolUrl } from "../../../shared/settings/experience-sdk";
import { flatMap } from "../../../shared/values/arrays";
import type { UnknownRecord } from "../../../shared/values/objects";
import type { PageSwitch } from "../page-events/page-views";
import { isDebug, loggerState, maySend, type PageConfig, print } from "./state";

/** Further members become settings of the SDK. */
interface PageOptions extends UnknownRecord {
  title?: string;
  spmb?: string;
  /** Parameters of the page view that `tallyx` sends. */
  spmParams?: UnknownRecord;
}

interface Route {
  meta?: { vudTitle?: string; title?: string; spmb?: string; spmParams?: UnknownRecord };
}

/** What an application calls when it shows another page, and to put its position into links. */
export function createNavigation(switchSdkPage: PageSwitch) {
  const analytics = StatoraWeb.create();

  function sendPageView(spma: string, spmb: string, spmParams?: UnknownRecord) {
    if (!maySend()) return print.log("开发环境，不发送spm pv数据", spma, spmb, spmParams);
    if (isDebug()) print.log("测试环境上报了spm pv数据", spma, spmb, spmParams);
    analytics.setPageSPM(spma, spmb, () => analytics.enter({ is_auto: false }, spmParams));
  }

  function switchPage(options?: PageOptions) {
    attempt(() => {
      const { title, spmb, spmParams, ...further } = options ?? {};
      // `further` comes last, so a `page_id` among the options wins over the one made from the
      // title. `switchRoute` relies on this, as it passes no title.
      const settings = { page_id: getPageId(title), ...further };
      const spma = metaContent("data-spm");
      if (spma && spmb) {
        sendPageView(spma, spmb, spmParams);
        switchSdkPage({ ...settings, spm_a: spma, spm_b: spmb });
      } else {
        print.warn("spm数据不全，不上报spm", spma, spmb);
        print.warn(`页面没有配置spm，请在 ${spmToolUrl} 申请，文档：${spmDocsUrl}`);
        // Without a full position no page view is sent, but the SDK still changes page.
        switchSdkPage(settings);
      }
    }, print.error);
  }

  function switchRoute(route?: Route) {
    attempt(() => {
      const { vudTitle, title, spmb, spmParams } = route?.meta ?? {};
      // The configured routes and `appCode` come before the route's own `spmb`, which counts only
      // when they give nothing.
      switchPage({
        page_id: getPageId(vudTitle || title || "未命名路由"),
        spmb: routeSpmB() || spmb,
        spmParams,
      });
    }, print.error);
  }

  function elementSpm(element: Element | null) {
    if (element && window.g_SPM) {
      const { a, b, c, d, e } = window.g_SPM.getParam(element);
      return [a, b, c, d, e].join(".");
    }
    const pageSpm = analytics.getPageSPM()?.join(".");
    // Caught in `getSPMUrl`, which then returns the URL as it was.
    if (!pageSpm || pageSpm === "0.0") throw new Error("the page has no spm yet");
    return `${pageSpm}.0.0`;
  }

  /** The URL with the position of an element, by default the focused one. */
  function getSPMUrl(url: string, element?: Element) {
    try {
      const spm = elementSpm(element ?? document.activeElement);
      // `/a` becomes `/a?spm=…` and `/a?x=1` becomes `/a?x=1&spm=…`. A URL with a second question
      // mark is returned unchanged.
      const [base, query, ...more] = url.split("?");
      return more.length ? url : `${base}?${query ? `${query}&` : ""}spm=${spm}`;
    } catch (error) {
      print.error(`拼接spm url失败：${readMember(error, "message")}`);
      return url;
    }
  }

  return { getPageId, switchPage, switchRoute, getSPMUrl };
}

function getPageId(title?: string, extra?: PageConfig) {
  const config = loggerState()._pageConfig;
  if (!config && !extra) return title;
  const { business, platform, project } = { ...config, ...extra };
  // A missing part keeps its place: "shop", no platform, "web" and "home" give `shop--web-home`.
  return [business, platform, project, title].join("-");
}

/** That of the longest route in the page's path, else the application's code. */
function routeSpmB() {
  const { appCode = "", pageList = [] } = loggerState()._pageConfig ?? {};
  // Longer routes come first, since a path with `/order/detail` also contains `/order`.
  const routes = flatMap(pageList, (page) => Object.entries(page)).sort(([a], [b]) => b.length - a.length);
  return routes.find(([route]) => location.pathname.includes(appCode + route))?.[1] ?? appCode;
}
