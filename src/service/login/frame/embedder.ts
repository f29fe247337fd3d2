import { element } from "../../../shared/markup";
import { smallSignInHost } from "../../../shared/settings/account";
import { secureScheme } from "../../../shared/settings/url-parts";
import { isSafeUrl } from "../../../shared/urls/safe-url";
import type { UnknownRecord } from "../../../shared/values/objects";
import * as helpers from "./helpers";
import { type Envelope, readMessage, watchWindowName } from "./messages";

declare global {
  interface Window {
    /** Internet Explorer's manual garbage collection. */
    CollectGarbage?(): void;
  }
}

const defaults = {
  /** The element that receives the frame, or its id. */
  targetId: "orvanta-login-iframe" as string | HTMLElement,
  iframeUrl: `${secureScheme}//${smallSignInHost}/littleLogin/littleLogin.htm`,
  appName: "4",
  appEntrance: "default",
  lang: "zh_CN",
  styleType: "vertical",
  bizParams: "",
  /** Appended unchanged to the query that the other settings make. */
  queryStr: "",
  /** Messages leave the frame's width, or height, alone. */
  resizeIframeWidthFix: false,
  resizeIframeHeightFix: false,
  loginId: null as string | null,
  iframeWidth: 250,
  iframeHeight: 250,
  notLoadSsoView: false,
  notKeepLogin: false,
  isMobile: false,
};

type Listener = (this: MiniLoginEmbedder, data: unknown) => void;

/** Places the account service's small sign-in page in an element and relays its messages as events. */
export class MiniLoginEmbedder {
  config = { ...defaults };
  temp: { target?: HTMLElement; iframe?: HTMLIFrameElement; iframeUrl?: string } = {};
  private listeners: Record<string, Listener[]> = {};
  private ownName = window.name;
  private stopWatching?: () => void;
  private originalSize: { width?: string; height?: string } | undefined;

  merge = helpers.merge;
  toQueryPair = helpers.toQueryPair;
  toQueryString = helpers.toQueryString;
  json2str = helpers.json2str;
  get = helpers.get;
  hasClass = helpers.hasClass;
  addClass = helpers.addClass;
  removeClass = helpers.removeClass;
  on = helpers.on;

  init(settings?: Partial<typeof defaults>) {
    this.config = { ...this.config, ...settings };
    this.renderFrame();
    const onMessage = (message: Envelope) => this.messageHanlder(message);
    if ("postMessage" in window) addEventListener("message", onMessage);
    else this.stopWatching = watchWindowName(this.ownName, onMessage);
    this.fireEvent("onInit", { _self: this });
  }

  addEvent(name: string, listener: Listener) {
    this.listeners[name] ??= [];
    if (!this.listeners[name].includes(listener)) this.listeners[name].push(listener);
  }

  fireEvent(name: string, data?: unknown) {
    for (const listener of this.listeners[name] ?? []) listener.call(this, data);
  }

  /** Handles a message if it is from the frame's origin. Pages use this spelling, and that of `destory`. */
  messageHanlder({ origin, data }: Envelope) {
    if (origin !== new URL(this.config.iframeUrl, location.href).origin) return;
    const message = readMessage(data);
    if (message && !this.applyMessage(message)) return;
    this.fireEvent("onMessage", message);
  }

  restoreOriginalWidth() {
    if (this.temp.iframe && this.originalSize?.width) this.temp.iframe.width = this.originalSize.width;
  }

  restoreOriginalHeight() {
    if (this.temp.iframe && this.originalSize?.height) this.temp.iframe.height = this.originalSize.height;
  }

  sleep() {
    this.stopWatching?.();
    this.free();
  }

  destory() {
    this.sleep();
  }

  /** Internet Explorer leaks what a frame leaves behind unless it is made to collect it. */
  free() {
    if (/msie/i.test(navigator.userAgent)) window.CollectGarbage?.();
  }

  private renderFrame() {
    const { config } = this;
    const { lang, appName, appEntrance, styleType, bizParams, loginId } = config;
    const { notLoadSsoView, notKeepLogin, isMobile } = config;
    const query = {
      lang,
      appName,
      appEntrance,
      styleType,
      bizParams,
      notLoadSsoView,
      notKeepLogin,
      isMobile,
    };
    const pairs = helpers.toQueryString(loginId ? { ...query, loginId } : query);
    const iframeUrl = `${config.iframeUrl}?${pairs}${config.queryStr}&rnd=${Math.random()}`;
    if (!isSafeUrl(iframeUrl)) throw new Error("The URL of the sign-in frame would run a script.");

    const target = helpers.get(config.targetId);
    if (!target) throw new Error(`There is no element ${config.targetId} for the sign-in frame.`);
    const iframe = element("iframe", {
      id: "orvanta-login-box",
      src: iframeUrl,
      width: config.iframeWidth,
      height: config.iframeHeight,
      frameborder: 0,
      scrolling: "no",
      onload: () => target.classList.add("iframe-loaded"),
    });
    this.temp = { target, iframe, iframeUrl };
    target.append(iframe);
    this.fireEvent("afterRenderIframe", { iframe });
  }

  /** Does what the frame asks for. False when the page is to get no event for it. */
  private applyMessage({ showIframe, hideIframe, action, width, height }: UnknownRecord) {
    const { iframe, target, iframeUrl } = this.temp;
    if (!iframe || !target || !iframeUrl) return false;
    if (showIframe) {
      iframe.style.display = "";
      this.fireEvent("onIframeShow", { _self: iframe });
      target.classList.add("iframe-show");
    }
    if (hideIframe) {
      iframe.style.display = "none";
      this.fireEvent("onIframeHide", { _self: iframe });
      target.classList.remove("iframe-show");
    }
    if (action === "refreshIframe") iframe.src = iframeUrl;
    if (action === "resizeIframe") {
      if (!iframe.offsetHeight) return false;
      const size: typeof this.originalSize = {};
      if (width && !this.config.resizeIframeWidthFix) size.width = String(width);
      if (height && !this.config.resizeIframeHeightFix) size.height = String(height);
      Object.assign(iframe, size);
      this.originalSize ??= size;
    }
    return true;
  }
}
