/*
 * Publishes the monitor's entry points on `window` and, if the page has already set a
 * configuration object, creates its reporter at once. Without one, no reporter exists until page
 * code asks for it.
 */
import type { Monitor } from "../../platform/contracts/reporting";
import { isObject } from "../../shared/values/objects";
import type { VigiloOptions } from "./options";
import { VigiloReporter } from "./reporter";

declare global {
  interface Window {
    __vigilo_conf?: VigiloOptions;
    vigiloNext?: typeof vigiloNext;
  }
}

if (typeof window === "undefined" || typeof navigator === "undefined") {
  throw new Error("Vigilo sdk only support");
}

function getVigiloInstance(options?: VigiloOptions) {
  // Each call makes a separate reporter and leaves `window.__vigilo` alone.
  const reporter = new VigiloReporter(options ?? window.__vigilo_conf);
  reporter.init();
  return reporter;
}

/** The page's own reporter; the first call creates it. */
function getVigiloSingleton(options?: VigiloOptions): Monitor {
  // Options passed to a later call are ignored, because the existing reporter is returned as it
  // is.
  if (window.__vigilo) return window.__vigilo;
  const reporter = new VigiloReporter(options ?? window.__vigilo_conf);
  // Before `init`, so that plugins find it.
  window.__vigilo = reporter;
  reporter.init();
  return reporter;
}

const vigiloNext = { getVigiloInstance, getVigiloSingleton, vigiloReporter: VigiloReporter };
window.vigiloNext = vigiloNext;
if (isObject(window.__vigilo_conf)) getVigiloSingleton();
