import { attempt } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { inNativeEngine, onServer } from "../../shared/runtime";
import { unionScriptPath } from "../../shared/settings/analytics";
import { assetsHost, dailyAssetsHost } from "../../shared/settings/cdn";
import { secureScheme } from "../../shared/settings/url-parts";

/** What this plugin uses of the pipeline's ability context. */
interface Context {
  hook?(name: "afterModuleRender", handler: () => void, options: { once: true }): void;
  store: { get(path: "tkDF.inited"): boolean | undefined; set(path: "tkDF.inited", value: boolean): void };
}

/** These apps follow an affiliate's visitors themselves. */
const excludedApps = /OrvqApp\((VNDQ|LMR|DZVQ|KVZO|QZOV|KRET)/i;

/** On a page that was reached through an affiliate's link, loads the programme's script after the first render. */
export default function loadUnionTracking(this: Context | undefined) {
  if (onServer || inNativeEngine || excludedApps.test(navigator.userAgent)) return;
  if (!attempt(() => location.href.includes("tkext") || document.cookie.includes("miid="))) return;
  if (!this?.hook) return addUnionScript();
  const addOnce = () => {
    if (this.store.get("tkDF.inited")) return;
    this.store.set("tkDF.inited", true);
    addUnionScript();
  };
  this.hook("afterModuleRender", addOnce, { once: true });
}

function addUnionScript() {
  attempt(() => {
    const host = location.href.includes("cpssystype=wapa") ? dailyAssetsHost : assetsHost;
    const src = `${secureScheme}//${host}${unionScriptPath}`;
    document.head?.append(element("script", { type: "text/javascript", src }));
  });
}
