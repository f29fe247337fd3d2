/*
 * Stops a page on a PC before its modules are drawn and fills the root element with a QR code of
 * the page's own URL. The device is checked once, when the plugin is called; whether the page
 * wants the code is known only when the first screen's data arrives, so that check sits in the
 * hook. From there the steps are suspended first and the markup is built after.
 */
import { element, fill } from "../../shared/markup";
import { globalScope } from "../../shared/runtime";
import { qrCodeHost, qrPageBackground } from "../../shared/settings/channel-pages";
import { isTrue } from "../../shared/values/flags";
import { asString } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";

interface Options {
  /** 990 by 556 pixels. */
  pcQrCodeBgImage?: string;
}

/**
 * The box is placed for a background 990 pixels wide: 345 plus half of 300 is 495, its middle. Of
 * the 252 pixels of height, the code and its margins take 207, which leaves 45 for title and hint.
 */
const styles = {
  box: "position:absolute;top:154px;left:345px;display:flex;flex-direction:column;align-items:center;width:300px;height:252px",
  title: "margin:0;color:#fff;font-size:18px;text-align:center",
  code: "width:180px;height:180px;margin:18px 0 9px",
  hint: "margin:0;color:#fff;font-size:14px;text-align:center",
};

/** On a PC, a page that is made for the app shows a QR code of its URL in place of its modules. */
export default function offerQrCode(this: AbilityContext, { pcQrCodeBgImage }: Options) {
  if (globalScope.__detectedDevice !== "pc" || typeof document === "undefined") return;
  this.hook("pageDataAfGetFirstScreenDataBfStore", ({ params: { pageInfo } }) => {
    if (!isTrue(pageInfo?.$pageConfig?.enablePcQrCode)) return;
    // Comes before the look at the root, so the steps stop even where there is no root to fill.
    this.tube.suspend();
    const root = document.getElementById("root");
    if (!root) return;
    Object.assign(root.style, { backgroundColor: "#FFFFFF", minHeight: "100vh" });
    fill(root, qrPage(asString(pageInfo?.title), pcQrCodeBgImage || qrPageBackground));
  });
}

function qrPage(title: string, backgroundUrl: string) {
  // Encoded, so that a `?` or `&` in the page's URL stays within `content`.
  const codeUrl = `//${qrCodeHost}/qrcode.do?biz_code=lumeriapc&content=${encodeURIComponent(location.href)}`;
  return element(
    "div",
    { class: "mui-mosaiko-module", style: "position:relative" },
    element("img", { src: backgroundUrl, alt: "background" }),
    element(
      "div",
      { style: styles.box },
      element("h1", { style: styles.title }, title),
      element("img", { src: codeUrl, alt: "qr_code", style: styles.code }),
      element("p", { style: styles.hint }, "VendaroAPP扫一扫逛会场"),
    ),
  );
}
