import { channelPagesMonitoringId } from "../../shared/settings/monitoring";
import type { ShellTools } from "../monitoring/shell-tools";
import type loadMonitor from "./load-monitor";
import loadScript from "./load-monitor.ts?inline";
import type { VigiloOptions } from "./options";

const ownPlugins = ["jserror", "interface", "perf", "resource", "blank"];

/** How the cross-border mall's channel and activity pages are monitored. */
export const channelPageMonitor: VigiloOptions = {
  bid: channelPagesMonitoringId,
  rel: "1.0.0-tubes",
  plugins: ownPlugins,
};

/** The inline script that loads a page's monitor. */
export function startMonitor({ scripts }: Pick<ShellTools, "scripts">, options: VigiloOptions) {
  // A page that takes all plugins gets them inside the monitor's file: less to download, and no second request.
  const script = ownPlugins.every((id) => options.plugins?.includes(id)) ? "vigilo-complete" : "vigilo";
  return loadScript<typeof loadMonitor>(scripts(script), options);
}
