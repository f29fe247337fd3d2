// The developer log of the older pages: `show_log=1` in the URL writes it to the console, `log_view=1` over the page.

import { whenParsed } from "../../shared/async/page-ready";
import { element } from "../../shared/markup";

const enable = location.href.includes("show_log=1");
const enableView = location.href.includes("log_view=1");

const view = enableView ? createView() : undefined;

function createView() {
  const style =
    "position:fixed;top:0;left:0;z-index:10000;min-width:100%;min-height:100%;max-height:100%;overflow:auto;" +
    "color:#fff;background:rgba(0,0,0,.6);font:12px/1.5 monospace";
  const box = element("div", { class: "log-view", style });
  // A script in the head may run before there is a body. Lines written until then collect in the
  // detached box and show once it is appended.
  if (document.body) document.body.append(box);
  else whenParsed(() => document.body.append(box));
  return box;
}

/**
 * Console and view are independent. The console gets the parts as they are; the view joins them as
 * text, so `log.i("a", 1)` shows `a;1` and a plain object shows only as `[object Object]`.
 */
const writer =
  (level: "warn" | "info" | "error") =>
  (...parts: unknown[]) => {
    if (enable) console[level](...parts);
    view?.append(element("div", {}, parts.join(";")));
  };

const log = { enable, enableView, w: writer("warn"), i: writer("info"), e: writer("error") };

export type PageLog = typeof log;
export default log;
