import { joinPairs } from "../../shared/urls/query";
import { button, callUpApp, div, fill, icon, record, span } from "../kit";
import type { Params } from "../model/sku-types";

interface AppBannerOptions {
  /** The kind of page. */
  type: string;
  params: Params;
  /** The selector of its place; "triggle" is how pages spell it. */
  triggle: string;
  UIType: string;
  /** Names the place in records. */
  beaconry: string;
  downloadSrc: string;
  showCallback?(): void;
  closeBtnCallback?(): void;
}

/** A box that offers the marketplace's app. */
export default class AppBanner {
  constructor({
    type,
    params,
    triggle,
    UIType,
    beaconry,
    downloadSrc,
    showCallback,
    closeBtnCallback,
  }: AppBannerOptions) {
    const place = document.querySelector(triggle);
    if (!place) return;
    const open = () => {
      record(`/lumeriadetail.lib.${beaconry}`, "CLK", joinPairs({ type, downloadSrc, ...params }));
      callUpApp();
    };
    const close = () => {
      fill(place);
      closeBtnCallback?.();
    };
    const content = [
      button({ "aria-label": "关闭", onclick: close }, icon("close", 14)),
      span("", "在Vendaro APP中购买更方便"),
      button({ class: "primary", onclick: open }, "打开APP"),
    ];
    fill(place, div(`mui-sb-${UIType}`, ...content));
    showCallback?.();
  }
}
