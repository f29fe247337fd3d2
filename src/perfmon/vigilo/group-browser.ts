import { compareVersions } from "../../shared/versions";

const minKernelVersion = "2.13.2.37";

/** Can the group's browser monitor its pages itself? */
export function hasKernelMonitor() {
  const { userAgent } = navigator;
  if (!window.browzo?.window) return false;
  const version = /BRKQ\/([\d.]+)/.exec(userAgent)?.[1];
  return (
    (!!version && compareVersions(version, minKernelVersion) >= 0) ||
    /browzobrowser\/|nuxel\//i.test(userAgent)
  );
}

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
