// What the shells of all pages that assemble themselves have in common.
import type { PageTools } from "../../../build/pages.ts";
import type { PageKind } from "../../../build/published.ts";
import { loaderScript, planCombos, watchForBlankPage } from "../../../src/loader/api.ts";
import { type AbilityDeclaration, engineModules, fetchedOnDemand } from "../../../src/pipeline/api.ts";

interface Pipeline {
  kind: PageKind;
  ability: AbilityDeclaration;
  /** The solution module, and the inline script that requires it. */
  solution: string;
  startSolution: string;
  /** Scripts, in the order in which they build on each other. */
  libraries: string[];
  /** Fetched while the data is on its way. If the data names others, the page is slower, not wrong. */
  firstScreenModules: string[];
  heroImageUrl?: string;
  /** Ids of the style sheets that the shell has inline. */
  loadedCss?: string[];
}

/**
 * A browser finds and opens its fonts when it first lays out text in them, which would be in the task that renders
 * the first screen. On a page that is still empty, this has it done while the libraries download.
 */
const warmUpFonts = `(function (root) {
  if (root.firstChild) return;
  root.innerHTML = [400, 500, 700, 800].map(function (weight) {
    return '<p style="font-weight:' + weight + '">年货 ¥1</p>';
  }).join("");
  root.getBoundingClientRect();
  root.textContent = "";
})(document.getElementById("root"));`;

/** Has scripts on their way that the engine asks for at its start. Here one that hangs would hold up the parser. */
const preload = (urls: string) => `${urls}.forEach(function (url) {
  var link = document.createElement("link");
  link.rel = "preload";
  link.as = "script";
  link.crossOrigin = "anonymous";
  link.href = url;
  document.head.appendChild(link);
});`;

/**
 * For a script in the head: a first screen from the server is made for one device. A phone that is unfolded becomes
 * another one, for which the pipeline lays the page out anew.
 */
export const detectDevice = `(function (detect) {
  detect();
  addEventListener("resize", detect);
})(function () {
  __detectedDevice = matchMedia("(max-width: 767px), (max-height: 500px) and (pointer: coarse)").matches ? "phone" : "pc";
});`;

/** The markup that assembles the page; it stands behind `#root`. */
export function pipelineScripts(tools: PageTools, pipeline: Pipeline) {
  const { inline } = tools;
  const { ability, heroImageUrl, loadedCss } = pipeline;
  const { opening, extras, later } = engineModules(ability);
  /** All that it takes to request the page's data. The parser waits for these. */
  const blocking = [pipeline.solution, ...opening.filter((id) => !extras.includes(id))];
  /** The loader fetches these while the data is on its way. */
  const prefetched = [...later, ...pipeline.firstScreenModules];
  const seed = {
    ...tools.seed([...blocking, ...extras, ...prefetched, ...fetchedOnDemand], pipeline.kind),
    comboMaxFileNum: 20,
    crossorigin: true,
  };
  const blockingScripts = planCombos(seed, blocking).scripts.map(
    (url) => `<script src="${url}" crossorigin></script>`,
  );

  return `<script>
${preload(inline(planCombos(seed, extras, blocking).scripts))}
${warmUpFonts}
${watchForBlankPage()}
g_config = Object.assign(window.g_config || {}, ${inline({ seed, loadedCss })});
__inApp = /OrvqApp\\(/i.test(navigator.userAgent);
__isZcache = false;
__supportsES6 = false;
$ability = ${inline(ability)};
beforeBasejsTime = Date.now();
</script>
${loaderScript(tools.scripts(...pipeline.libraries))}
${blockingScripts.join("\n")}
<script>
beforeStartTime = Date.now();
${pipeline.startSolution}
</script>
<script>
${heroImageUrl ? `new Image().src = ${inline(heroImageUrl)};` : ""}
if (window.rozadere) require(${inline(prefetched)});
</script>`;
}
