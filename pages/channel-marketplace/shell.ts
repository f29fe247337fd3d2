import { combos } from "../../build/combos.ts";
import type { PageShell } from "../../build/pages.ts";
import { startMarketplaceSolution } from "../../src/loader/bootstrap/solution-start.ts";
import { channelPageMonitor, startMonitor } from "../../src/perfmon/vigilo/start-monitor.ts";
import { engineModules, fetchedOnDemand } from "../../src/pipeline/engine/ability-modules.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { marketplaceDomain } from "../../src/shared/settings/sites.ts";
import { ability } from "./ability.ts";
import { shellStyles } from "./shell-styles.ts";

const solution = "@orvq/psolution-vndq-solution/index";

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

/** The page's own modules that its first screen shows. Those of the other screens are known only from the data. */
const firstScreen = [
  "@orvq/pcom-floor-title/index",
  ...["hero-picture", "notice", "coupon-strip", "category-links", "countdown-text", "goods-pairs"].map(
    (name) => `@orvq/pmod-${name}/index`,
  ),
];

export const page: PageShell = {
  title: "Winter food market",
  about:
    "A campaign page that assembles itself: first screen, floors and a long list of goods while you scroll.",
  host: "pages.vendaro.com",
  path: "/act/winter",
  html({ seed: makeSeed, scripts, inline }) {
    const start = [solution, ...opening];
    const known = [...start, ...later, ...firstScreen, ...fetchedOnDemand];
    const seed = { ...makeSeed(known, "pipeline"), comboMaxFileNum: 12 };
    // Needed once the page's data is there. What gets lost on the way, the loader fetches again.
    const rest = combos(seed, [...later, ...firstScreen], start);
    // Errors until then reach the error reporter; the first screen needs the line for itself.
    const monitor = `addEventListener("load", function () {
${startMonitor({ scripts, inline }, channelPageMonitor)}
});`;
    const bring = (addresses: string[], attributes: string) =>
      addresses.map((address) => `<script src="${address}" ${attributes}></script>`).join("\n");
    return `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<meta name="format-detection" content="telephone=no">
<meta name="statora-exparams" content="category=&amp;userid=&amp;statora">
<meta name="statora-waiting" content="MAN">
<title>暖冬食集 - 年货从产地来</title>
<link rel="icon" href="data:,">
<link rel="preconnect" href="//h5api.m.${marketplaceDomain}">
<link rel="preconnect" href="//${imageHost}">
<script>
docStartTime = Date.now();
g_config = { seed: ${inline(seed)}, loadedCss: ${inline(rest.styles)} };
__inApp = /OrvqApp\\(/i.test(navigator.userAgent);
__isZcache = false;
__supportsES6 = false;
__detectedDevice = matchMedia("(max-width: 767px)").matches ? "phone" : "pc";
$ability = ${inline(ability)};
${monitor}
</script>
<style>${shellStyles}</style>
</head>
<body>
<div id="root"></div>
<link rel="stylesheet" href="${rest.styleSheet}">
<script>beforeBasejsTime = Date.now()</script>
${bring([scripts(...libraries), ...combos(seed, start).scripts], "crossorigin")}
${bring(rest.scripts, "crossorigin defer")}
<script>
beforeStartTime = Date.now();
${startMarketplaceSolution()}
</script>
</body>
</html>
`;
  },
};
