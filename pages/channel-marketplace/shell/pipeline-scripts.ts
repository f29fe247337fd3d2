// What the shells of all pages that assemble themselves have in common.
import type { PageTools } from "../../../build/pages.ts";
import type { PageKind } from "../../../build/published.ts";
import { planCombos } from "../../../src/loader/api.ts";
import { loaderScript, watchForBlankPage } from "../../../src/loader/shell.ts";
import { type AbilityDeclaration, engineModules, fetchedOnDemand } from "../../../src/pipeline/api.ts";
import type preloadScripts from "../inline/preload-scripts.ts";
import preloadScript from "../inline/preload-scripts.ts?inline";
import fontsScript from "../inline/warm-up-fonts.ts?inline";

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
${preloadScript<typeof preloadScripts>(planCombos(seed, extras, blocking).scripts)}
${fontsScript()}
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
