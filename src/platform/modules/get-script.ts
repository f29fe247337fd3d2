import { guarded } from "../../shared/guarded";
import type { BrowserFlags } from "./browser-flags";
import { typeOf } from "./ids";
import type { CssPoller } from "./stylesheet-poll";

type Callback = (this: HTMLElement) => void;

export interface LoadOptions {
  success?: Callback;
  error?: Callback;
  /** Seconds. */
  timeout?: number;
  charset?: string;
  attrs?: Record<string, string>;
  crossorigin?: boolean;
}

export interface ScriptSettings {
  crossorigin: boolean;
  /** Don't trust the load events of style sheets. */
  forceCssPoll?: boolean;
}

/** Loads a script, or a style sheet if the URL ends with ".css". Callers of a URL that is loading share its element. */
export type GetScript = (
  url: string,
  options?: Callback | LoadOptions,
  charset?: string,
  crossorigin?: boolean,
) => HTMLElement;

/** `settings` is read at each call. */
export function createGetScript(
  settings: ScriptSettings,
  { webkit, pollCss }: BrowserFlags & CssPoller,
): GetScript {
  const loading: Record<string, { element: HTMLElement; callers: LoadOptions[] }> = Object.create(null);
  // WebKit before 536 fires no load event on <link>.
  const lacksLoadEvent = webkit && webkit < 536;

  return (url, options, defaultCharset, defaultCrossorigin = settings.crossorigin) => {
    const caller = typeof options === "function" ? { success: options } : options || {};
    const { timeout, attrs, charset = defaultCharset, crossorigin = defaultCrossorigin } = caller;
    const pending = loading[url];
    if (pending) {
      pending.callers.push(caller);
      return pending.element;
    }

    const link = typeOf(url) === "css" && document.createElement("link");
    const element = link || document.createElement("script");
    const callers = [caller];
    loading[url] = { element, callers };
    const finish = (outcome: "success" | "error") => () => {
      // After a timeout the URL may be loading again, in a new element. A late event of this one leaves that alone.
      if (callers.length) delete loading[url];
      for (const caller of callers.splice(0)) guarded(caller[outcome], element);
    };

    const attributes: Record<string, string> = link ? { rel: "stylesheet", href: url } : { src: url };
    if (charset) attributes.charset = charset;
    if (crossorigin && !link) attributes.crossorigin = "anonymous";
    for (const [name, value] of Object.entries(Object.assign(attributes, attrs)))
      element.setAttribute(name, value);
    if (link) docHead().append(element);
    else docHead().prepend(element);

    element.onerror = finish("error");
    if (link && (settings.forceCssPoll || lacksLoadEvent)) pollCss(link, finish("success"));
    else element.onload = finish("success");
    if (timeout) setTimeout(finish("error"), timeout * 1000);
    return element;
  };
}

export function docHead(): HTMLElement {
  return document.head || document.documentElement;
}
