import type { PageDefine } from "../../platform/contracts/loader";

/**
 * Stands behind the combined file that carries the loader, and asks for it once more if it is lost. The second copy is
 * written into the document, so that the scripts behind it still wait; if it fails again, their definitions go nowhere
 * instead of throwing. Where a server has sent the first screen, the scripts run later, and `__loadAgain` holds up
 * those behind.
 */
export default function loadLoaderAgain(url: string) {
  if (window.rozadere) return;
  window.define = (() => {}) as unknown as PageDefine;
  if (window.__loadAgain) return window.__loadAgain(url);
  const script = document.createElement("script");
  script.src = url;
  script.crossOrigin = "anonymous";
  document.write(script.outerHTML);
}
