/*
 * Collects the settings that the SDK starts with from three sources, where a later one overrides
 * an earlier one. `addMetaSettings` writes into the very object that `readPageSettings` has built,
 * so it runs before the last spread.
 */
import { attempt } from "../../../shared/guarded";
import { metaContent } from "../../../shared/meta-tags";
import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { asRecord } from "../../../shared/values/objects";
import type { Settings } from "./contract";

/** The settings at the start: what the page is, then its meta tag "vuz-config", then `VUZ_CONFIG`. */
export function readPageSettings(): Settings {
  const [spm_a, spm_b] = readSpm();
  // False, empty and undefined values can be read through `getConfig`, but `recordBody` leaves
  // them out; a 0, as `nav_t` can be, is sent.
  const settings: Settings = {
    spm_a,
    spm_b,
    hash: withoutSecrets(location.hash),
    is_top: window.top === window.self,
    nav_t: window.performance?.navigation?.type,
    visible: !document.hidden,
    memory: asRecord(navigator).deviceMemory,
    cpu: navigator.hardwareConcurrency,
    dpi: window.devicePixelRatio,
    sr: `${screen.width}x${screen.height}`,
    title: document.title,
  };
  // Pairs before a broken escape are already set and stay: `pid=a&x=%&y=1` sets `pid` but not `y`.
  attempt(() => addMetaSettings(settings));
  return { ...settings, ...window.VUZ_CONFIG };
}

function readSpm() {
  const fromLogger = window.tallyx?.spm_ab;
  if (fromLogger) return fromLogger;
  const content = metaContent("spm-id") ?? metaContent("data-spm") ?? "";
  // "a.b" carries both parts. Without a dot, the second comes from the body, and if either is
  // missing, both stay undefined.
  if (content.includes(".")) return content.split(".");
  const page = document.body?.getAttribute("data-spm");
  return content && page ? [content, page] : [];
}

/** `pid=shop&plugin_pv.autoPV=`: a name with a dot is a key within a group. Throws at a broken escape. */
function addMetaSettings(settings: Settings) {
  for (const pair of (metaContent("vuz-config") ?? "").split("&")) {
    const [path = "", encoded] = pair.split("=");
    const [name, key] = path.split(".");
    if (!name || encoded === undefined) continue;
    const value = decodeURIComponent(encoded);
    // Keys of one group add up: `g.a=1&g.b=2` gives `{ a: "1", b: "2" }`.
    settings[name] = key === undefined ? value : { ...asRecord(settings[name]), [key]: value };
  }
}
