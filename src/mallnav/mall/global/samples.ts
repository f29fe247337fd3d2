// What a small share of page views reports or loads. "?local-debug=1" draws every sample.
import type { Tessel } from "../../../platform/tessel/page-framework";
import { mallDomain } from "../../../shared/settings/sites";
import { parseQuery } from "../../../shared/urls/query";
import { sendFaultline, sendLogLine } from "./error-log";
import type { GlobalToolkit } from "./toolkit";

const pageViewOneIn = 100;
const pageViewDelayMs = 2000;
const inspectionOneIn = 10_000;
const inspectionDelayMs = 1000;
const keyboardOneIn = 100;
const keyboardFocusCount = 3;

const isDrawn = (oneIn: number) =>
  Math.random() < 1 / oneIn || parseQuery(location.search)["local-debug"] === "1";

export function samplePageView(framework: Tessel) {
  if (!isDrawn(pageViewOneIn)) return;
  framework.later(() => {
    const url = location.origin + location.pathname;
    const spm = pageSpm();
    const parts = [
      url !== location.href && `[u${url}]`,
      "[c__PV]",
      spm && `[s${spm}]`,
      `[r${pageViewOneIn}]`,
      timingJson(),
    ];
    sendLogLine(framework, parts.filter(Boolean).join(""), "", 0);
  }, pageViewDelayMs);
}

function pageSpm() {
  const metas = [...document.querySelectorAll<HTMLMetaElement>('meta[name="data-spm"], meta[name="spm-id"]')];
  const spm = [...metas.map(({ content }) => content), document.body.dataset.spm].filter(Boolean).join(".");
  return !spm || spm.includes(".") ? spm : `${spm}.0`;
}

function timingJson() {
  const { timing, navigation } = performance;
  if (!timing) return "";
  return JSON.stringify({
    dns: timing.domainLookupEnd - timing.domainLookupStart,
    con: timing.connectEnd - timing.connectStart,
    req: timing.responseStart - timing.requestStart,
    res: timing.responseEnd - timing.responseStart,
    dcl: timing.domContentLoadedEventEnd - timing.domLoading,
    onload: timing.loadEventStart - timing.domLoading,
    type: navigation.type,
  });
}

/** Loads the script that inspects pages for broken rules; a fragment names its current version. */
export function sampleInspection(framework: Tessel, toolkit: GlobalToolkit) {
  if (!framework.UA.webkit) return;
  framework.later(() => {
    if (!isDrawn(inspectionOneIn) && !toolkit.isDaily()) return;
    toolkit.requestFragment("lmrbase/mui_felisco_version", (response = "") => {
      const version = response.trim();
      // Anything but a version could name another script.
      if (/^\w[\w.-]*$/.test(version))
        framework.getScript(`${toolkit.getAssetsHost("g")}/mui/monafly/${version}/monafly.js`);
    });
  }, inspectionDelayMs);
}

/** Estimates how many visitors on phones move the focus, as keyboards and screen readers do. */
export function sampleKeyboardUse(framework: Tessel) {
  if (!isDrawn(keyboardOneIn)) return;
  let count = 0;
  framework.Event.on(document.body, "focusin", function onFocus() {
    if (++count < keyboardFocusCount) return;
    framework.Event.detach(document.body, "focusin", onFocus);
    sendFaultline(framework, {
      url: `${location.protocol}//${mallDomain}/code-tracker/accessibility`,
      category: "accessibility-h5",
      desc: "无障碍受众者h5埋点",
      sampling: keyboardOneIn,
    });
  });
}
