import type { VigiloOptions } from "./options";
import { VigiloReporter } from "./reporter";

interface MonitoredPage {
  __vigilo_conf?: VigiloOptions;
  __vigilo?: VigiloReporter;
  vigiloNext?: object;
}

if (typeof window === "undefined" || typeof navigator === "undefined") {
  throw new Error("Vigilo sdk only support");
}

const page = window as MonitoredPage;

function getVigiloInstance(options?: VigiloOptions) {
  const reporter = new VigiloReporter(options ?? page.__vigilo_conf);
  reporter.init();
  return reporter;
}

/** The page's own reporter; the first call makes it. */
function getVigiloSingleton(options?: VigiloOptions) {
  if (!page.__vigilo) {
    page.__vigilo = new VigiloReporter(options ?? page.__vigilo_conf);
    page.__vigilo.init();
  }
  return page.__vigilo;
}

page.vigiloNext = { getVigiloInstance, getVigiloSingleton, vigiloReporter: VigiloReporter };
if (page.__vigilo_conf && typeof page.__vigilo_conf === "object") getVigiloSingleton();
