import { element } from "../../../shared/markup";
import { smallSignInHost } from "../../../shared/settings/account";
import { secureScheme } from "../../../shared/settings/url-parts";
import { type Envelope, type FrameMessage, readMessage, watchWindowName } from "./messages";
import * as tools from "./tools";

const defaults = {
  /** The element that receives the frame, or its id. */
  targetId: "orvanta-login-iframe" as string | HTMLElement,
  iframeUrl: `${secureScheme}//${smallSignInHost}/littleLogin/littleLogin.htm`,
  appName: "4",
  appEntrance: "default",
  lang: "zh_CN",
  styleType: "vertical",
  bizParams: "",
  /** Stands as it is behind the query that the other settings make. */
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

type Listener = (this: MiniLoginEmbedder, data: any) => void;

/** Places the account service's small sign-in page in an element and tells the page what happens there. */
export class MiniLoginEmbedder {
  config = { ...defaults };
  temp: { target?: HTMLElement; iframe?: HTMLIFrameElement; iframeUrl?: string } = {};
  private listeners: Record<string, Listener[]> = {};
  private ownName = window.name;
  private stopWatching?: () => void;
  private original: { width?: string; height?: string } | undefined;

  merge = tools.merge;
  toQueryPair = tools.toQueryPair;
  toQueryString = tools.toQueryString;
  json2str = tools.json2str;
  get = tools.get;
  hasClass = tools.hasClass;
  addClass = tools.addClass;
  removeClass = tools.removeClass;
  on = tools.on;

  init(settings?: Partial<typeof defaults>) {
    this.config = tools.merge(this.config, settings);
    this.renderFrame();
    const receive = (message: Envelope) => this.messageHanlder(message);
    if ("postMessage" in window) tools.on(window, "message", receive);
    else this.stopWatching = watchWindowName(this.ownName, receive);
    this.fireEvent("onInit", { _self: this });
  }

  addEvent(name: string, listener: Listener) {
    this.listeners[name] ??= [];
    if (!this.listeners[name].includes(listener)) this.listeners[name].push(listener);
  }

  fireEvent(name: string, data?: unknown) {
    for (const listener of this.listeners[name] ?? []) listener.call(this, data);
  }

  /** Handles one message of the frame; others' are none of its business. */
  messageHanlder({ origin, data }: Envelope) {
    if (origin !== new URL(this.config.iframeUrl, location.href).origin) return;
    const message = readMessage(data);
    if (message && !this.obey(message)) return;
    this.fireEvent("onMessage", message);
  }

  restoreOriginalWidth() {
    if (this.original?.width) this.temp.iframe!.width = this.original.width;
  }

  restoreOriginalHeight() {
    if (this.original?.height) this.temp.iframe!.height = this.original.height;
  }

  sleep() {
    this.stopWatching?.();
    this.free();
  }

  destory() {
    this.sleep();
  }

  /** Old browsers need to be told when to collect what a frame leaves behind. */
  free() {
    if (/msie/i.test(navigator.userAgent)) (window as any).CollectGarbage?.();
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
    const pairs = tools.toQueryString(loginId ? { ...query, loginId } : query);
    const iframeUrl = `${config.iframeUrl}?${pairs}${config.queryStr}&rnd=${Math.random()}`;

    const target = tools.get(config.targetId);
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

  /** Does what the frame asks for. False when there is nothing to tell the page. */
  private obey({ showIframe, hideIframe, action, width, height }: FrameMessage) {
    const { iframe, target, iframeUrl } = this.temp as Required<typeof this.temp>;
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
      const size: typeof this.original = {};
      if (width && !this.config.resizeIframeWidthFix) size.width = String(width);
      if (height && !this.config.resizeIframeHeightFix) size.height = String(height);
      Object.assign(iframe, size);
      this.original ??= size;
    }
    return true;
  }
}
