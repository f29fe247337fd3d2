import { addScript } from "../../shared/script-element";
import { assetsHost } from "../../shared/settings/cdn";
import { type PluginClass, type PluginEntry, pluginFile, pluginName } from "./plugin-contract";
import type { VigiloReporter } from "./reporter";
import { version } from "./version";

/** What the group's browser records itself where it monitors a page. */
const kernelPlugins = ["flow", "interface", "jserror", "perf", "resource", "blank"];

/** Starts the plugins that the page's configuration lists. Those that aren't on the page are loaded in one file. */
export function loadPlugins(reporter: VigiloReporter) {
  const missing: PluginEntry[] = [];
  for (const entry of reporter.plugins) {
    const options = typeof entry === "string" ? { id: entry } : entry;
    const { id, plugin } = options;
    if (!id) reporter.print("plugin options has no id, base sdk will ignore it");
    else if (!isWanted(reporter, options)) continue;
    else if (plugin) start(reporter, options, plugin, " by option.plugin");
    else if (onPage(id)) {
      reporter.print(`${id} plugin already exists in window, init it immediately`);
      start(reporter, options, onPage(id));
    } else missing.push(options);
  }
  if (!missing.length) {
    reporter.print("no plugins need load from cdn");
    return;
  }
  const folder = reporter.cdn || `//${assetsHost}/vigilo/${version}`;
  const address = `${folder}/??${missing.map(({ id }) => pluginFile(id)).join()}`;
  addScript(address, { crossorigin: true }).loaded.then(
    () => {
      for (const options of missing) start(reporter, options, onPage(options.id));
    },
    (error) => reporter.print(error),
  );
}

/** A browser that monitors the page itself needs no help, but for marking requests. */
function isWanted(reporter: VigiloReporter, options: PluginEntry) {
  const { id, forceEnable, enableTrace } = options;
  if (!reporter._sdkEnv.useK7Monitor || !kernelPlugins.includes(id) || forceEnable) return true;
  reporter.print(
    `browzocore monitor has been enabled, so [${id}] plugin will be ignore. you can set the plugin option [ forceEnable ] as true to enable it.`,
  );
  if (id !== "interface" || !enableTrace) return false;
  options.onlyForTrace = true;
  return true;
}

const onPage = (id: string): PluginClass | undefined => (window as any)[pluginName(id)];

function start(reporter: VigiloReporter, options: PluginEntry, Plugin?: PluginClass, how = "") {
  const { id } = options;
  if (!Plugin) {
    reporter.print(`${id} plugin's constructor is not exist`);
    return;
  }
  try {
    new Plugin(options).init(reporter);
    reporter.print(`${id} plugin init success${how}`);
  } catch (error) {
    reporter.print(`${id} plugin init fail: `, error);
  }
}
