import { guarded } from "../../shared/guarded";
import { webkit } from "./browser-flags";
import { Config } from "./settings";
import { pollCss } from "./stylesheet-poll";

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

/** Those who wait for an address share one element. */
const loading: Record<string, { element: HTMLElement; callers: LoadOptions[] }> = {};

/** Loads a script, or a style sheet where the address ends with ".css", and calls back when it is there or has failed. */
export function getScript(
  address: string,
  options?: Callback | LoadOptions,
  defaultCharset = "",
  defaultCrossorigin = Config.crossorigin,
): HTMLElement {
  const caller: LoadOptions = typeof options === "function" ? { success: options } : Object(options);
  const { timeout, attrs, charset = defaultCharset, crossorigin = defaultCrossorigin } = caller;
  if (loading[address]) {
    loading[address].callers.push(caller);
    return loading[address].element;
  }

  const isStyle = address.endsWith(".css");
  const element = document.createElement(isStyle ? "link" : "script");
  const callers = [caller];
  loading[address] = { element, callers };
  const end = (outcome: "success" | "error") => () => {
    // A late event of an element that nobody waits for must not end a newer one.
    if (callers.length) delete loading[address];
    for (const { [outcome]: callback } of callers.splice(0)) guarded(callback, element);
  };
  const attributes: Record<string, string> = Object.assign(
    isStyle ? { rel: "stylesheet", href: address } : { src: address },
    charset && { charset },
    crossorigin && !isStyle && { crossorigin: "anonymous" },
    attrs,
  );
  for (const name in attributes) element.setAttribute(name, attributes[name]!);
  docHead()[isStyle ? "append" : "prepend"](element);
  element.onerror = end("error");
  if (isStyle && (Config.forceCssPoll || webkit! < 536)) pollCss(element as HTMLLinkElement, end("success"));
  else element.onload = end("success");
  if (timeout) setTimeout(end("error"), timeout * 1000);
  return element;
}

export function docHead() {
  return document.head || document.documentElement;
}
