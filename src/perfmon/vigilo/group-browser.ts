import type {} from "../../platform/hosts/group-browser";
import { compareVersions } from "../../shared/versions";

const monitoringSince = "2.13.2.37";

/** Can the group's browser monitor its pages itself? */
export function hasKernelMonitor() {
  const { userAgent } = navigator;
  if (!window.browzo?.window) return false;
  const version = /BRKQ\/([\d.]+)/.exec(userAgent);
  return (
    (!!version && compareVersions(version[1]!, monitoringSince) >= 0) ||
    /browzobrowser\/|nuxel\//i.test(userAgent)
  );
}

/** Is the page rendered before the visitor asks for it? */
export function isRenderedAhead() {
  return window.browzo?.window?.performance?.pt === 3 || window.trevik?.env?.isPrerender === true;
}

/** Calls the group's browser; on other pages the call fails. */
export function callBrowser(
  name: string,
  params: object,
  success: (answer: any) => void,
  failure: (reason: unknown) => void,
) {
  const api = window.browzoapi;
  if (api?.invoke) api.invoke(name, params, success, failure);
  else failure("browzoapi is not exist");
}
