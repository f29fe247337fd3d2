/*
 * Reads the stored snapshot of a page and puts it on screen until the page itself has rendered. An
 * expired one is deleted; otherwise server markup goes straight into `#root`, while a copy becomes
 * an overlay that is taken away after a timeout. Errors end in a console warning, so the page can
 * go on without a snapshot.
 */
import { expirySuffix, type StoredSnapshot, storageKey } from "./snapshot-format";

/** By then the overlay goes, rendered or not. */
const overlayTimeoutMs = 6000;

/** Shows the first screen of the last visit. It stands behind `#root`, and needs no file. */
export default function showSnapshot(pageId: string) {
  const root = document.getElementById("root")!;
  try {
    const key = storageKey(pageId);
    const expiry = localStorage.getItem(key + expirySuffix);
    // Negated so that an expiry that is no number also counts as past. With no expiry stored, the
    // snapshot stays valid.
    if (expiry && !(Date.now() < Number.parseInt(expiry, 10))) {
      console.info("第二次进，有效期失效...");
      return localStorage.removeItem(key);
    }
    if (expiry) console.info("第二次进，在有效期内...");
    show(localStorage.getItem(key));
  } catch (error) {
    console.warn("snapshot render failed", error);
  }

  function show(json: string | null) {
    if (isAskedFor("disableSnapshot")) return;
    if (!json || /^(preview|maintain)$/.test(window.__systemPreviewEnv!))
      return console.log("no snapshot to render");
    try {
      const stored: StoredSnapshot = JSON.parse(json);
      if (typeof stored.html !== "string") throw new Error("no markup");
      if (stored.type === "ssr") root.innerHTML = stored.html;
      else overlay(stored);
      // Reached only once the markup is in place, so a broken snapshot leaves these styles alone.
      document.documentElement.setAttribute("style", stored.rootStyle || "");
      document.body.setAttribute("style", stored.bodyStyle || "");
    } catch (error) {
      console.warn("render snapshot Error", error);
    }
  }

  function overlay({ html, bodyStyle }: StoredSnapshot) {
    const layer = document.createElement("div");
    layer.id = "snapshot";
    layer.setAttribute("style", bodyStyle || "");
    layer.innerHTML = html;
    // Done while the layer is still outside the document: a cached entry that can't be parsed
    // throws before anything is shown.
    for (const module of layer.querySelectorAll(".mui-mosaiko-module")) {
      const cached = localStorage.getItem(`${module.id}-${pageId}`);
      if (cached) module.innerHTML = JSON.parse(cached).html;
    }
    layer.addEventListener("click", () => {
      // The snapshot plugin looks at this when it fades the overlay, and records the tap.
      window.__snapshot_click__ = true;
    });
    root.parentNode!.insertBefore(layer, root);
    window.cacheHtmlRenderTime = Date.now() - performance.timing.navigationStart;
    window.snapshot = true;
    if (!isAskedFor("preserve_snapshot")) setTimeout(() => layer.remove(), overlayTimeoutMs);
  }
}

const isAskedFor = (flag: string) => location.href.includes(`${flag}=true`);
