import { guarded } from "../../shared/guarded";
import { asRecord } from "../../shared/values/objects";
import type { BrowserFlags } from "./browser-flags";

const pollIntervalMs = 30;

export interface CssPoller {
  /** Watches a link for its style sheet, where load events can't be trusted. A later link of its URL takes its place. */
  pollCss(link: HTMLLinkElement, onLoad: (this: HTMLLinkElement) => void): void;
  isCssLoaded(link: Pick<HTMLLinkElement, "sheet">): boolean;
}

export function createCssPoller({ webkit }: BrowserFlags): CssPoller {
  const isCssLoaded: CssPoller["isCssLoaded"] = (link) => {
    try {
      return !!(webkit ? link.sheet : asRecord(link.sheet).cssRules);
    } catch (error) {
      // A cross-origin sheet hides its rules, but only once it has loaded. The error is named SecurityError, and
      // in older browsers NS_ERROR_DOM_SECURITY_ERR.
      return /security/i.test(`${asRecord(error).name}`);
    }
  };
  const waiting: Record<string, Parameters<CssPoller["pollCss"]>> = Object.create(null);
  let isPolling = false;
  const poll = () => {
    isPolling = true;
    for (const [url, [link, onLoad]] of Object.entries(waiting)) {
      if (!isCssLoaded(link)) continue;
      delete waiting[url];
      guarded(onLoad, link);
    }
    isPolling = Object.keys(waiting).length > 0;
    if (isPolling) setTimeout(poll, pollIntervalMs);
  };
  const pollCss: CssPoller["pollCss"] = (link, onLoad) => {
    waiting[link.href] = [link, onLoad];
    if (!isPolling) poll();
  };
  return { pollCss, isCssLoaded };
}
