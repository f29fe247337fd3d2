import { hasMonitoringKernel } from "../monitoring/browser-kernel";

/** Can the group's browser monitor its pages itself? */
export const hasKernelMonitor = () =>
  !!window.browzo?.window && (hasMonitoringKernel() || /browzobrowser\/|nuxel\//i.test(navigator.userAgent));

/** Does the group's browser prerender the page? */
export function isPrerendered() {
  return window.browzo?.window?.performance?.pt === 3 || window.trevik?.env?.isPrerender === true;
}

/** Calls the group's browser; on other pages the call fails. */
export function callBrowser(
  name: string,
  params: object,
  onSuccess: (result: unknown) => void,
  onFailure: (reason: unknown) => void,
) {
  const api = window.browzoapi;
  if (api?.invoke) api.invoke(name, params, onSuccess, onFailure);
  else onFailure("browzoapi is not exist");
}
