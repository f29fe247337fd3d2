import { delay } from "../../shared/async/with-timeout";
import type { AbilityContext } from "../engine/ability-context";
import { messageOf } from "../shared/tube-error";
import { isMocked, report, setStatus } from "./page-state";

/** Time for the modules' effects to finish their markup, and then to clean up. */
const settleMs = 200;
const cleanUpMs = 100;

/** Loaded by then, for the render; most visits never get here, so the step doesn't depend on it. */
const components = { fullName: "@orvq/vyxa-components", entry: "/index" };

/** Turns the rendered page into plain markup, which runs no timers in the background. False when that fails. */
export async function freezePage(context: AbilityContext) {
  await delay(settleMs);
  const root = document.getElementById("root");
  const markup = root?.innerHTML;
  if (!root || !markup) return true;
  window.__render_use_hydrate = true;
  // A further pass would render a second page beside the markup.
  context.suspend();
  try {
    (await context.module.fetch([components]))[components.fullName].render(null, root);
  } catch (error) {
    console.error("[pr]vyxa-unmount-err", error);
    return false;
  }
  await delay(cleanUpMs);
  root.innerHTML = markup;
  return true;
}

/** Tells the app that the page can be shown. Where it refuses, the page stays "not ready". */
export function reportReady(pid: string) {
  setStatus({ pre_url: location.href, dom: true });
  callApp("BZQReporter", "reportPrerenderStatus", { key: pid, success: true }).then(
    () => {
      console.log("[pr]report-status-suc", Date.now());
      setStatus({ ready: true });
    },
    () => {},
  );
  if (isMocked()) setStatus({ ready: true });
}

function callApp(plugin: string, method: string, params: object) {
  return new Promise((resolve, reject) => {
    if (!window.Breezel?.call) throw new Error("NO BREEZEL");
    try {
      window.Breezel.call(plugin, method, params, resolve, reject)?.catch?.(reject);
    } catch (error) {
      report("bzq-err", `${plugin}.${method}`, [messageOf(error)]);
      throw error;
    }
  });
}
