/*
 * Floats a notice at the lower left until its button removes it.
 */
import { element } from "../../src/shared/markup";
import { floating } from "./widgets";

export default function pushWindow() {
  // Names notice before it is assigned, which works because the handler runs only on a later
  // click.
  const close = element("button", { "aria-label": "关闭", onclick: () => notice.remove() }, "×");
  const notice: HTMLElement = floating(
    "活动提醒",
    "left:12px;bottom:12px",
    element("span", {}, "新人首单立减 10 元"),
    close,
  );
  return notice;
}
