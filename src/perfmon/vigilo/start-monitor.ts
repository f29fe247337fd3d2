import { channelPagesMonitoringId } from "../../shared/settings/monitoring";
import type { ShellTools } from "../monitoring/shell-tools";
import type { VigiloOptions } from "./options";

const ownPlugins = ["jserror", "interface", "perf", "resource", "blank"];

/** How the cross-border mall's channel and activity pages are monitored. */
export const channelPageMonitor: VigiloOptions = {
  bid: channelPagesMonitoringId,
  rel: "1.0.0-tubes",
  plugins: ownPlugins,
};

/**
 * The inline script that loads a page's monitor without blocking the page. Run before all other scripts, it
 * catches the earliest errors; run after `load`, it leaves the bandwidth to the first screen.
 */
export function startMonitor({ scripts, inline }: ShellTools, options: VigiloOptions) {
  // A page that takes all plugins gets them inside the monitor's file: less to download, and no second request.
  const script = ownPlugins.every((id) => options.plugins?.includes(id)) ? "vigilo-complete" : "vigilo";
  return `(function (page, first) {
  page.__vigilo_conf = ${inline(options)};
  var script = document.createElement("script");
  script.async = true;
  script.crossOrigin = "anonymous";
  script.src = "${scripts(script)}";
  script.onload = function () {
    if (page.__vigilo) page.__vigilo.setReady();
    page.__obsly = page.__vigilo;
  };
  first.parentNode.insertBefore(script, first);
})(window, document.getElementsByTagName("script")[0]);`;
}
