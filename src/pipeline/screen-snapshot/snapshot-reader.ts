/*
 * Supplies the shell with the overlay's styles and with a script, as text, that shows the stored
 * snapshot. The script first drops a snapshot whose expiry is past, then puts server markup into
 * `#root` or lays a copy over the page. The key's parts come from the shared format, so that the
 * script looks under the same names as the code that stores the snapshot.
 */
import { expirySuffix, keyEscapes, keyPrefix, pathKeyPattern } from "./snapshot-format";

/** By then the overlay goes, rendered or not. */
const overlayTimeoutMs = 6000;

/** For the shell's styles. */
export const snapshotStyles =
  "#snapshot{position:absolute;top:0;left:0;z-index:2;width:100%;height:100vh;overflow:hidden;" +
  "background-color:#f2f2f2;opacity:1;transition:opacity .1s}" +
  "#snapshot.hide{opacity:0;pointer-events:none}#snapshot *{box-shadow:none!important}";

/** The inline script that shows the first screen of the last visit. It stands behind `#root`, and needs no file. */
export function showSnapshot(pageId: string) {
  // The compiler sees only a string here, so neither types nor syntax in it are checked, and a
  // backslash would have to be doubled. Values from outside are filled in when the text is built:
  // the page id as JSON, which quotes it, and the pattern as it prints, which must give a regex
  // literal. The root element is looked up when the script runs. An expiry that is no number
  // counts as past, since the comparison is negated.
  return `(function (pageId, root) {
  function storageKey() {
    var config = (window.__pageSettings || {}).snapshotConfig;
    var found = config && config.usePathKey && ${pathKeyPattern}.exec(location.search);
    var escapes = ${JSON.stringify(keyEscapes)};
    return "${keyPrefix}" + (found ? found[1].replace(/[&><"']/g, function (sign) { return escapes[sign]; }) : pageId);
  }
  function isAskedFor(flag) {
    return location.href.indexOf(flag + "=true") >= 0;
  }
  function overlay(stored) {
    var layer = document.createElement("div");
    layer.id = "snapshot";
    layer.setAttribute("style", stored.bodyStyle || "");
    layer.innerHTML = stored.html;
    [].forEach.call(layer.querySelectorAll(".mui-mosaiko-module"), function (module) {
      var cached = localStorage.getItem(module.id + "-" + pageId);
      if (cached) module.innerHTML = JSON.parse(cached).html;
    });
    layer.addEventListener("click", function () { window.__snapshot_click__ = true; });
    root.parentNode.insertBefore(layer, root);
    window.cacheHtmlRenderTime = Date.now() - performance.timing.navigationStart;
    window.snapshot = true;
    if (!isAskedFor("preserve_snapshot")) setTimeout(function () { layer.remove(); }, ${overlayTimeoutMs});
  }
  function show(json) {
    if (isAskedFor("disableSnapshot")) return;
    if (!json || /^(preview|maintain)$/.test(window.__systemPreviewEnv)) return console.log("no snapshot to render");
    try {
      var stored = JSON.parse(json);
      if (typeof stored.html !== "string") throw new Error("no markup");
      if (stored.type === "ssr") root.innerHTML = stored.html;
      else overlay(stored);
      document.documentElement.setAttribute("style", stored.rootStyle || "");
      document.body.setAttribute("style", stored.bodyStyle || "");
    } catch (error) {
      console.warn("render snapshot Error", error);
    }
  }
  try {
    var key = storageKey();
    var expiry = localStorage.getItem(key + "${expirySuffix}");
    if (expiry && !(Date.now() < parseInt(expiry, 10))) {
      console.info("第二次进，有效期失效...");
      return localStorage.removeItem(key);
    }
    if (expiry) console.info("第二次进，在有效期内...");
    show(localStorage.getItem(key));
  } catch (error) {
    console.warn("snapshot render failed", error);
  }
})(${JSON.stringify(pageId)}, document.getElementById("root"));`;
}
