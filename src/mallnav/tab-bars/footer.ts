/*
 * Shows the import footer a fixed time after `scheduleFooter` is called, and only then gives its
 * image the address kept in `data-src`.
 */
import { localStore } from "../../shared/storage";

/** By then the floors above it stand. */
const footerDelayMs = 4000;
const webpSuffix = "_760x760Q80s50.jpg_.webp";
const modulesAtBottom = ".pmod-mosaiko-act-sticky-bottom-menu, .pmod-mosaiko-jinkou-bottom-bar";

export const scheduleFooter = () => setTimeout(showFooter, footerDelayMs);

function showFooter() {
  const footer = document.getElementById("import-footer-xinzhi");
  if (!footer) return;
  const needsMargin =
    document.querySelector(modulesAtBottom) && !location.href.includes("zvh_client=coinvera");
  // The footer's margin stays only where a bottom bar module is in the page and the URL lacks that
  // client pair.
  if (!needsMargin) footer.style.marginBottom = "0";
  footer.style.display = "block";

  const image = document.getElementById("import-footer-img");
  const url = image?.dataset.src;
  if (url) image.setAttribute("src", localStore.get("isWebpSupport") === "true" ? url + webpSuffix : url);
}
