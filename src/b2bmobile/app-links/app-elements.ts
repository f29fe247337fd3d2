import { element } from "../../shared/markup";
import { isModifiedClick } from "../../shared/modified-click";
import { visitorInfo } from "../common/visitor-info";

/** A tap on an element of this class opens the app. */
export const appElementClass = "new-download-app";

/** The data attributes of such an element. */
export interface EvokeOptions {
  /** The entry point: names the records, and selects special links. */
  ck?: string;
  /** The app's page; for the footer also several, joined by commas. */
  page?: string;
  schemaParams?: string;
  /** The visitor declines: only records are sent. */
  cancel?: string | boolean;
  /** Without the app, go on to the element's link and not to the store. */
  tryWakeup?: string;
  /** "true": that link passes through sign-in. */
  wakeupNeedLogin?: string;
  /** Never fall back to a store. */
  onlyEvoke?: string | boolean;
  /** The element's link: its own if it is an anchor. */
  href?: string;
}

const maxDepth = 50;

function findAppElement(target: EventTarget | null) {
  let candidate = target instanceof Element ? target : null;
  for (let depth = 0; candidate && candidate !== document.body && depth < maxDepth; depth++) {
    if (candidate.classList.contains(appElementClass)) return candidate;
    candidate = candidate.parentElement;
  }
  return undefined;
}

/** Takes over taps on the page's app elements, also on those that come later. */
export function onAppElementTap(open: (options: EvokeOptions) => void) {
  // Of a tap on plain content, iPhones make a click only where that has this cursor:
  // https://developer.mozilla.org/docs/Web/API/Element/click_event#safari_mobile
  document.head.append(element("style", {}, `.${appElementClass}{cursor:pointer}`));
  document.body.addEventListener("click", (event) => {
    if (isModifiedClick(event)) return;
    const tapped = findAppElement(event.target);
    if (!(tapped instanceof HTMLElement || tapped instanceof SVGElement)) return;
    const { dataset } = tapped;
    if (dataset.stoppropagation === "true") return;
    const ownLink = tapped instanceof HTMLAnchorElement && tapped.href;
    if (ownLink) event.preventDefault();
    open({ ...dataset, href: ownLink || dataset.href });
  });
}

export const lacksProductId = (options: EvokeOptions) =>
  options.page === "detailById" && !/id=\d/.test(options.schemaParams ?? "");

/** An element's web link, by way of sign-in if it asks for that. */
export function webLinkOf(href: string, wakeupNeedLogin: string | undefined) {
  const needsSignIn = wakeupNeedLogin === "true" && !visitorInfo.getIsLoggedIn();
  return needsSignIn && window.getLoginUrl ? window.getLoginUrl(href) : href;
}
