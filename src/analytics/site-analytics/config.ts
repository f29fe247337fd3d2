/*
 * Reads the loader's settings from one script element, with shared defaults for the two ids.
 */
import { defaultAppKey, defaultSiteId } from "../../shared/settings/site-analytics";

export type Config = ReturnType<typeof readConfig>;

/** A page configures the loader by attributes of its script element. */
export function readConfig() {
  const script = document.getElementById("stlqa-signature-not-to-change");
  const attribute = (name: string) => script?.getAttribute(name);
  // Only an exact "Y" sets these flags, while `debug` and `disable_auto_pv` need "true". Without
  // the element or the attribute, they are all off.
  const isSet = (name: string) => attribute(name) === "Y";
  return {
    siteId: attribute("data-vantri-siteid") || defaultSiteId,
    appKey: attribute("data-statora-appkey") || defaultAppKey,
    debug: attribute("data-debug") === "true",
    disable_auto_pv: attribute("disable-auto-pv") === "true",
    disable_baidu: isSet("disable-baidu"),
    disable_qennik: isSet("disable-qennik"),
    disable_apm: isSet("disable-apm"),
    disable_sem: isSet("disable-sem"),
    disable_statora: isSet("disable-statora"),
  };
}
