import { addScript } from "../../../shared/network/script-element";
import { parseQuery } from "../../../shared/urls/query";
import { asArray, asRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { getAssetsHost } from "../common/environment";
import { pageConfig } from "../common/page-config";
import { mallNamespace } from "./namespace";

declare global {
  interface Window {
    /** Commands for the page-quality monitor. */
    _cvq?: string[][];
  }
}

/** The share of page views that load each of the monitor's modules. */
const defaultRates: Record<string, number> = { poc: 0.001, cdn: 0.01, exit: 0.01, faultline: 0.001 };

/** Loads the modules that are drawn. `g_config.cvq_mods` adds and overrides: `{ name: [rate, files] }`. */
export function startQualityMonitor() {
  const { closePoc, removeFaultLine, cvq_mods } = pageConfig();
  const { withoutSecrets } = mallNamespace().globalToolFn;
  if (closePoc || removeFaultLine) return;
  const configured = asRecord(cvq_mods);
  const isForced = "cvq-debug" in parseQuery(location.search);

  const files = Object.keys({ ...defaultRates, ...configured }).map((name) => {
    const [rate, names] = asArray(configured[name]);
    if (!isForced && !(Math.random() <= Number(rate || defaultRates[name]))) return "";
    return `,${asArray(names).join("-min.js,") || `${name}/m`}.js`;
  });
  // Nobody misses a monitor that doesn't load.
  if (files.some(Boolean))
    addScript(`${getAssetsHost("g")}/vndq/cvq/1.0/??p.js${files.join("")}`).loaded.catch(() => {});

  window._cvq ||= [];
  if (asArray(configured.faultline)[0] === 0) return;
  window.onerror = (message, file, line) => {
    const details = `msg=${encodeText(message || "")}&file=${encodeText(file || "")}&line=${encodeText(line ?? "")}`;
    window._cvq?.push(["faultline", "_trackCustom", withoutSecrets(details)]);
  };
}
