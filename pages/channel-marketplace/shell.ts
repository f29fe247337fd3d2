/*
 * Describes the page and builds its document: inline styles, a script in the head, an empty root
 * and the scripts that fill it. The first screen's list of modules decides both which style sheets
 * are inline and which module scripts are fetched early. The ids of the inline sheets go to the
 * loader's configuration as `loadedCss`.
 */
import type { PageShell } from "../../build/pages.ts";
import { marketplaceSolution } from "../../src/loader/api.ts";
import { startMarketplaceSolution } from "../../src/loader/shell.ts";
import { channelPageMonitor, startMonitor } from "../../src/perfmon/shell.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { marketplacePagesMonitoringId } from "../../src/shared/settings/monitoring.ts";
import { marketplaceDomain } from "../../src/shared/settings/sites.ts";
import { ability } from "./ability.ts";
import { firstScreenModules, heroImageUrl } from "./first-screen.ts";
import deviceScript from "./inline/detect-device.ts?inline";
import { campaignIds, pageLocation } from "./location.ts";
import { firstScreenStyles } from "./shell/first-screen-styles.ts";
import { pipelineScripts } from "./shell/pipeline-scripts.ts";
import styles from "./shell.css?inline";

/**
 * The order matters, as later ones build on earlier ones. Without `rozadere` the early fetch of
 * the modules at the end of the body is skipped.
 */
const libraries = [
  "faultline2",
  "breezel",
  "rozadere",
  "page-seed",
  "orvq",
  "safari-jump",
  "affiliate-parameters",
  "tallyx",
];

/**
 * Names without a sheet in the table are left out: `goods-pairs` has none, so six modules give
 * five sheets, plus the one of the shared parts.
 */
const moduleStyles = firstScreenStyles(firstScreenModules);

/**
 * The `bid` comes last, so that it wins over one in the shared options.
 */
const monitorOptions = { ...channelPageMonitor, bid: marketplacePagesMonitoringId };

export const page: PageShell = {
  title: "Winter food market",
  about:
    "A campaign page that assembles itself: first screen, floors and a long list of goods while you scroll.",
  ...pageLocation,
  isTemplate: true,
  samples: {
    "The campaign": "",
    "Rendered in the browser": "?zvh_ssr=off",
    "Pre-loaded by the app": `?zvh_pid=${campaignIds.running}&_bzq_preload=true&as=app`,
    "With the app's banner and share code (phone's user agent)": "?_force_star_id=7",
    "Once it has ended": `?zvh_pid=${campaignIds.ended}`,
  },
  desktopSamples: { "For the app only (on a PC)": `?zvh_pid=${campaignIds.appOnly}` },
  // The device has to be detected in the head, because the parts read `__detectedDevice` just
  // once, when they are loaded. `g_config` may be set here already: the pipeline's script merges
  // its own values into it instead of replacing it. The timeout moves the monitor's start out of
  // the event handler into a later task.
  html: (tools) =>
    tools.document({
      title: "暖冬食集 - 年货从产地来",
      meta: { "statora-exparams": "category=&userid=&statora", "statora-waiting": "MAN" },
      preconnect: [`h5api.m.${marketplaceDomain}`, imageHost],
      styles: styles + moduleStyles.css,
      // The monitor starts once the page has loaded, so that the first screen has the bandwidth. Errors until then reach
      // the error reporter. A page that tries to open an app gets no `load` event. On one that the app pre-loads, both
      // keep quiet until the visitor opens it.
      head: `<script>
docStartTime = Date.now();
${deviceScript()}
(function (startMonitor) {
  var isPreloaded = /OrvqApp\\(/i.test(navigator.userAgent) && /_bzq_preload=true/.test(location.href);
  if (!isPreloaded) return document.addEventListener("readystatechange", function () {
    if (document.readyState === "complete") setTimeout(startMonitor);
  });
  g_config = { faultline2: { mode: "preload" } };
  document.addEventListener("BZQ.Event.Preload.Attach", startMonitor, { once: true });
})(function () {
${startMonitor(tools, monitorOptions)}
});
</script>`,
      body: `<main id="root"></main>
${pipelineScripts(tools, {
  kind: "pipeline",
  ability,
  solution: marketplaceSolution,
  startSolution: startMarketplaceSolution(),
  libraries,
  firstScreenModules: [
    "@orvq/pcom-floor-title/index",
    ...firstScreenModules.map((name) => `@orvq/pmod-${name}/index`),
  ],
  heroImageUrl,
  loadedCss: moduleStyles.ids,
})}`,
    }),
};
