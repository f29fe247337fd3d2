import { withoutData } from "../../src/shared/reporting/credential-removal";
import { pageViewLogHost } from "../../src/shared/settings/analytics";
import { statisticsLogHost } from "../../src/shared/settings/error-reporting";

type Fields = Record<string, unknown>;

const maxErrors = 10;

/**
 * Stands in for the page's reporters, which come behind the first screen. Errors wait for the error reporter. Who
 * leaves before it has come, or before the page has sent its page view, leaves both behind, and the page's own view is
 * cancelled should they return. Apps count views by themselves. Those errors go without the data in them: only the
 * reporter could tell what of that is secret.
 */
export default function recordEarly(view: Fields) {
  const errors: Fields[] = [];
  let isCounted =
    !view["spm-cnt"] || window.__disableSendSpm || self !== top || /OrvqApp\(/i.test(navigator.userAgent);
  let hasLeft = false;
  window.Faultline2 = errors;
  (window.tallyx_queue = window.tallyx_queue || []).push({
    action: "tallyx.beforeSendPV",
    arguments: [
      () => {
        isCounted = true;
        if (!hasLeft) return;
        hasLeft = false;
        return false;
      },
    ],
  });

  function keep(event: Partial<ErrorEvent & PromiseRejectionEvent>) {
    const { message, filename, lineno, colno, reason } = event;
    if (window.Faultline2 !== errors || errors.length >= maxErrors) return;
    errors.push({
      msg: message || `unhandledrejection:${reason?.message || reason}`,
      file: filename,
      line: lineno,
      col: colno,
      type: "error",
      sampling: 1,
    });
  }
  function post(url: string, fields: Fields, more?: string) {
    const pairs = Object.keys(fields).map(
      (name) => `${name}=${encodeURIComponent(String(fields[name] || ""))}`,
    );
    if (more) pairs.push(more);
    navigator.sendBeacon(url, pairs.join("&"));
  }
  function leave({ type }: Event) {
    if (type !== "pagehide" && !document.hidden) return;
    if (window.Faultline2 === errors)
      for (const error of errors.splice(0)) {
        error.msg = withoutData(String(error.msg));
        error.file = String(error.file || "").split(/[?#]/)[0];
        error.origin_url = view._p_url;
        post(`//${statisticsLogHost}/faultline.3`, error);
      }
    if (isCounted) return;
    isCounted = hasLeft = true;
    view.title = document.title;
    view.pre = document.referrer.split(/[?#]/)[0];
    view.scr = `${screen.width}x${screen.height}`;
    view.cna = /(?:^|; )cna=([^;]*)/.exec(document.cookie)?.[1];
    const visitor = document.querySelector<HTMLMetaElement>('meta[name="statora-exparams"]');
    post(`//${pageViewLogHost}/m.gif`, view, visitor?.content.replace(/(^|&)userid=/i, "$1uidstatora="));
  }
  addEventListener("error", keep);
  addEventListener("unhandledrejection", keep);
  addEventListener("pagehide", leave);
  document.addEventListener("visibilitychange", leave);
}
