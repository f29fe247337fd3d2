// Stands in for the page's reporters, which come behind the first screen. An inline script, for browsers of any age.
import { inlineJson } from "../build/escape.ts";
import type { PageDocument, PageInfo } from "../src/pagedata/api.ts";
import { dataStart, withoutSecrets } from "../src/shared/reporting/credential-removal.ts";
import { pageViewLogHost } from "../src/shared/settings/analytics.ts";
import { statisticsLogHost } from "../src/shared/settings/error-reporting.ts";
import { isTrue } from "../src/shared/values/flags.ts";

const maxUrlLength = 1200;

/** What the server knows of the page view. It has no position where the page sends none. */
function pageView(url: string, { pageInfo = {} }: PageDocument) {
  const link = new URL(url).searchParams.get("spm") ?? "";
  const [a, b] = link.split(".");
  return {
    logtype: 1,
    _p_url: withoutSecrets(url).slice(0, maxUrlLength),
    "spm-url": link,
    "spm-pre": a && b && `${a}.${b}.0.0`,
    "spm-cnt": isTrue(pageInfo.customConfig?.disableSendSpm) ? undefined : pagePosition(pageInfo),
    mansndlog: 1,
    pageName: pageInfo.gvlqPageName,
  };
}

function pagePosition({ spma, spmb, docSsrSwitch }: PageInfo) {
  if (!spma || !spmb) return undefined;
  const [b, pageId = ""] = spmb.split("/");
  // The pipeline tags it in the same way.
  return `${spma}.${docSsrSwitch === "on" ? `${b}/${pageId}ssry` : spmb}.0.0`;
}

/**
 * Errors wait for the error reporter. Who leaves before it has come, or before the page has sent its page view, leaves
 * both behind, and the page's own view is cancelled should they return. Apps count views by themselves. Those errors go
 * without the data in them: only the reporter could tell what of that is secret.
 */
export const recordEarly = (url: string, screen: PageDocument) => `(function (errors, view) {
  var isCounted = !view["spm-cnt"] || window.__disableSendSpm || self !== top || /OrvqApp\\(/i.test(navigator.userAgent);
  var hasLeft = false;
  Faultline2 = errors;
  (window.tallyx_queue = window.tallyx_queue || []).push({ action: "tallyx.beforeSendPV", arguments: [function () {
    isCounted = true;
    if (hasLeft) return (hasLeft = false);
  }] });
  function keep(event) {
    var reason = event.reason;
    if (Faultline2 === errors && errors.length < 10) errors.push({
      msg: event.message || "unhandledrejection:" + ((reason && reason.message) || reason),
      file: event.filename, line: event.lineno, col: event.colno, type: "error", sampling: 1
    });
  }
  function post(url, fields, more) {
    navigator.sendBeacon(url, Object.keys(fields).map(function (name) {
      return name + "=" + encodeURIComponent(fields[name] || "");
    }).concat(more || []).join("&"));
  }
  function leave(event) {
    if (event.type !== "pagehide" && !document.hidden) return;
    if (Faultline2 === errors) errors.splice(0).forEach(function (error) {
      error.msg = String(error.msg).split(${dataStart})[0];
      error.file = String(error.file || "").split(/[?#]/)[0];
      error.origin_url = view._p_url;
      post("//${statisticsLogHost}/faultline.3", error);
    });
    if (isCounted) return;
    isCounted = hasLeft = true;
    view.title = document.title;
    view.pre = document.referrer.split(/[?#]/)[0];
    view.scr = screen.width + "x" + screen.height;
    view.cna = (/(?:^|; )cna=([^;]*)/.exec(document.cookie) || [])[1];
    var visitor = document.querySelector('meta[name="statora-exparams"]');
    post("//${pageViewLogHost}/m.gif", view, visitor && visitor.content.replace(/(^|&)userid=/i, "$1uidstatora="));
  }
  addEventListener("error", keep);
  addEventListener("unhandledrejection", keep);
  addEventListener("pagehide", leave);
  document.addEventListener("visibilitychange", leave);
})([], ${inlineJson(pageView(url, screen))});`;
