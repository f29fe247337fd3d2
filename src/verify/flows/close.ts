/*
 * Shows a short notice and calls `close` as soon as that is in the document.
 */
import { element } from "../../shared/markup";
import { close } from "../utils/return";
import type { Flow } from "./flow";

export const closeFlow: Flow = {
  template: () => element("div", {}, "跳转中，如果跳转失败，请手动回退。 Jumping,"),
  render: () => close(undefined, true),
};
