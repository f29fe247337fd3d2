import { combos } from "../../build/combos.ts";
import type { PageShell } from "../../build/pages.ts";
import { startMarketplaceSolution } from "../../src/loader/bootstrap/solution-start.ts";
import { engineModules } from "../../src/pipeline/engine/ability-modules.ts";
import { marketplaceDomain, pictureHost } from "../../src/shared/settings.ts";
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

/**
 * The page's own modules that its first screen shows: their code arrives while the page waits for its data.
 * Those of the other screens are known only from the data.
 */
const firstScreen = [
  "@orvq/pcom-floor-title/index",
  ...["hero-picture", "notice", "coupon-strip", "category-links", "countdown-text", "goods-pairs"].map(
    (name) => `@orvq/pmod-${name}/index`,
  ),
];

/** Fetched only in the app. */
const appBridge = "@orvq/mui-mvndq-breezel/index";

export const page: PageShell = {
  title: "Winter food market",
  about:
    "A campaign page that assembles itself: first screen, floors and a long list of goods while you scroll.",
  host: "pages.vendaro.com",
  path: "/act/winter",
  html({ seed: makeSeed, scripts, inline }) {
    const start = [solution, ...opening];
    const known = [...start, ...later, ...firstScreen, appBridge];
    const seed = { ...makeSeed(known, "pipeline"), comboMaxFileNum: 12 };
    const { styles, styleSheet } = combos(seed, firstScreen);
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
<link rel="preconnect" href="//${pictureHost}">
<script>
docStartTime = Date.now();
g_config = { seed: ${inline(seed)}, loadedCss: ${inline(styles)} };
__inApp = /OrvqApp\\(/i.test(navigator.userAgent);
__isZcache = false;
__supportsES6 = false;
__detectedDevice = matchMedia("(max-width: 767px)").matches ? "phone" : "pc";
$ability = ${inline(ability)};
</script>
<style>${shellStyles}</style>
</head>
<body>
<div id="root"></div>
<link rel="stylesheet" href="${styleSheet}">
<script>beforeBasejsTime = Date.now()</script>
<script src="${scripts(...libraries)}" crossorigin></script>
${combos(seed, start)
  .scripts.map((address) => `<script src="${address}" crossorigin></script>`)
  .join("\n")}
<script>
beforeStartTime = Date.now();
${startMarketplaceSolution()}
require(${inline(firstScreen)});
</script>
</body>
</html>
`;
  },
};
