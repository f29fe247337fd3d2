import type { ShellTools } from "../../monitoring/shell-tools";
import type { LandingOptions } from "./landing-reporter";

const operations =
  "report reportFlow reportError reportApiError setConfig install installAll uninstall diagnose";

/**
 * Stands before a landing page's own scripts; markup behind it waits for the CDN. Where the script doesn't load,
 * the page's calls of its reporter do nothing.
 */
export function landingPageMonitor({ scripts, inline }: ShellTools, options: LandingOptions) {
  return `<script src="${scripts("blokkar2-obsly")}" crossorigin></script>
<script>
try {
  getBlokkar2OBSLY(${inline({ env: "", ...options })});
} catch (error) {
  window.getBlokkar2OBSLY = function () {
    var reporter = {};
    "${operations}".split(" ").forEach(function (name) { reporter[name] = function () {}; });
    return reporter;
  };
}
</script>`;
}
