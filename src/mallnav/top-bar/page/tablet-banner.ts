import { pageFramework } from "../../../platform/tessel/page-framework";
import { element } from "../../../shared/markup";
import { preReleaseContentHost } from "../../../shared/settings/top-bar";
import { pageQuery } from "../../../shared/urls/query";
import { encodeText } from "../../../shared/values/text-encoding";
import { block } from "../menus/elements";
import { pageConfig } from "../util/environment";
import { util } from "../util/index";
import { recordAction } from "../util/requests";
import { homeUrl } from "../util/urls";

const tablets = [
  /iPad|vendaro_apad|Android.+Tablet/i,
  /GT-(N5100|N5110|N8000|N8010|P3100|P5110|P5210)/i,
  /SM-(P600|P601|T110|T210|T211|T310|T311|T320|T321|T520|T700|T705|T800|T805)/i,
  /Lenovo A3000|LG-V500|MediaPad|MI PAD|Nexus 7|P98 3G|Ramosi9|V703|V719|V819|V919|V975|Venue 7|X98 3G/i,
];
const appWithoutBanner = 6;

/** Offers the app above the bar, on tablets. */
export function startTabletBanner() {
  pageFramework().ready(() => {
    const nav = util.$("J_SiteNav");
    // The app opens its pages with a ttid.
    const isExempt = pageConfig().appId === appWithoutBanner || pageQuery().ttid !== undefined;
    if (!nav || isExempt || !tablets.some((pattern) => pattern.test(navigator.userAgent))) return;
    if (innerWidth > nav.offsetWidth) nav.style.width = `${innerWidth}px`;
    nav.insertBefore(createBanner(), util.$("J_SiteNavBd"));
  });
}

function createBanner() {
  const origin = pageQuery().pad_preview === "1" ? `//${preReleaseContentHost}` : homeUrl("");
  const back = encodeText(location.href.replace(/#.*/, ""));
  const frame = element("iframe", {
    src: `${location.protocol}${origin}/market/app/site-nav-banner.php?redirect_url=${back}`,
    title: "下载Vendaro平板客户端",
    width: "100%",
    height: 160,
    frameborder: 0,
    scrolling: "no",
  });
  const close = element("button", { type: "button", "aria-label": "关闭" }, "×");
  const banner = block("vndq-global-pad-notice", close, frame);
  close.addEventListener("click", () => {
    banner.style.display = "none";
    recordAction("/ipadapp.141226.1");
  });
  return banner;
}
