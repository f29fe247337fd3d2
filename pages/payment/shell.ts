/*
 * Defines the payment site's two pages by passing their texts and content to sitePage, which adds
 * the common frame. Each page has its own spmB and loads a different build of the tracker, so the
 * two builds stay in use side by side.
 */
import type { PageShell } from "../../build/pages.ts";
import { feesContent } from "./shell/fees.ts";
import { homeContent } from "./shell/home.ts";
import { feesPath, sitePage } from "./shell/layout.ts";

export const pages: Record<string, PageShell> = {
  "payment-home": sitePage({
    title: "Coinvera home",
    about: "The payment site. Presses, clicks and blocks that scroll into view reach its two collectors.",
    path: "/",
    heading: "安心支付，简单生活",
    spmB: "b101",
    tracker: "vodupathlo",
    content: homeContent,
  }),
  "payment-fees": sitePage({
    title: "Coinvera fees",
    about: "Opened from the home page, its records name that page and the link that was clicked.",
    path: feesPath,
    heading: "收费标准",
    spmB: "b102",
    tracker: "vodupathlo-newer",
    content: feesContent,
  }),
};
