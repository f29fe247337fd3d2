import type { PageShell } from "../../build/pages.ts";
import {
  loaderScript,
  marketplaceSolution,
  planCombos,
  startMarketplaceSolution,
  watchForBlankPage,
} from "../../src/loader/api.ts";
import { channelPageMonitor, startMonitor } from "../../src/perfmon/api.ts";
import { engineModules, fetchedOnDemand } from "../../src/pipeline/api.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { marketplacePagesMonitoringId } from "../../src/shared/settings/monitoring.ts";
import { marketplaceDomain } from "../../src/shared/settings/sites.ts";
import { ability } from "./ability.ts";
import { firstScreenModules, heroImageUrl } from "./first-screen.ts";
import { pageLocation } from "./location.ts";
import styles from "./shell.css?inline";

/** The libraries of every page, in the order in which they build on each other. */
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

const { opening, later } = engineModules(ability);
/** All that it takes to request the page's data. The parser waits for these; nothing else competes with them. */
const blocking = [marketplaceSolution, ...opening];
/** The loader fetches these while the data is on its way. */
const prefetched = [...later, ...firstScreenModules];

const monitorOptions = { ...channelPageMonitor, bid: marketplacePagesMonitoringId };

export const page: PageShell = {
  title: "Winter food market",
  about:
    "A campaign page that assembles itself: first screen, floors and a long list of goods while you scroll.",
  ...pageLocation,
  html(tools) {
    const { inline } = tools;
    const seed = {
      ...tools.seed([...blocking, ...prefetched, ...fetchedOnDemand], "pipeline"),
      comboMaxFileNum: 12,
      crossorigin: true,
    };
    const blockingScripts = planCombos(seed, blocking).scripts.map(
      (url) => `<script src="${url}" crossorigin></script>`,
    );
    return tools.document({
      title: "暖冬食集 - 年货从产地来",
      meta: { "statora-exparams": "category=&userid=&statora", "statora-waiting": "MAN" },
      preconnect: [`h5api.m.${marketplaceDomain}`, imageHost],
      styles,
      // The monitor starts after `load`, so that the first screen has the bandwidth. Errors until then reach the
      // error reporter.
      head: `<script>
docStartTime = Date.now();
g_config = { seed: ${inline(seed)} };
__inApp = /OrvqApp\\(/i.test(navigator.userAgent);
__isZcache = false;
__supportsES6 = false;
__detectedDevice = matchMedia("(max-width: 767px)").matches ? "phone" : "pc";
$ability = ${inline(ability)};
addEventListener("load", function () {
${startMonitor(tools, monitorOptions)}
});
</script>`,
      body: `<main id="root"></main>
<script>
${watchForBlankPage()}
beforeBasejsTime = Date.now();
</script>
${loaderScript(tools.scripts(...libraries))}
${blockingScripts.join("\n")}
<script>
beforeStartTime = Date.now();
${startMarketplaceSolution()}
</script>
<script>
new Image().src = ${inline(heroImageUrl)};
if (window.rozadere) require(${inline(prefetched)});
</script>`,
    });
  },
};
