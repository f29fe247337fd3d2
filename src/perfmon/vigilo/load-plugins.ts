/*
 * Turns the page's plugin list into running plugins. Each entry is checked for an id and for
 * whether the browser already covers its kind. It then starts at once with a class it brings along
 * or one found in the registry. What is left is gathered into a single script request, and those
 * plugins start once it has loaded, so they run later than the others. Every start goes through
 * one guarded function, so a plugin that throws doesn't keep the rest from starting.
 */
import { file as blank } from "built:vigilo-blank";
import { file as apiCalls } from "built:vigilo-interface";
import { file as scriptErrors } from "built:vigilo-jserror";
import { file as timing } from "built:vigilo-perf";
import { file as resources } from "built:vigilo-resource";
import { addScript } from "../../shared/network/script-element";
import { assetsHost } from "../../shared/settings/cdn";
import { asArray, isObject } from "../../shared/values/objects";
import { currentGeneration } from "../monitoring/generations";
import { type PluginClass, type PluginEntry, pluginFile } from "./plugin-contract";
import { findPlugin } from "./plugin-registry";
import type { VigiloReporter } from "./reporter";

/** What the group's browser records itself where it monitors a page. */
const kernelPlugins = ["flow", "interface", "jserror", "perf", "resource", "blank"];

/**
 * Ids listed here have a built file name of their own. Another id, such as "flow", gets a path
 * made from the current generation's version.
 */
const ownFiles: Record<string, string> = {
  jserror: scriptErrors,
  interface: apiCalls,
  perf: timing,
  blank,
  resource: resources,
};

/** Starts the plugins that the page's configuration lists. Those that aren't on the page are loaded in one file. */
export function loadPlugins(reporter: VigiloReporter) {
  const missing: PluginEntry[] = [];
  for (const entry of asArray(reporter.plugins)) {
    const options = typeof entry === "string" ? { id: entry } : entry;
    if (!isPluginEntry(options)) {
      reporter.print("plugin options has no id, base sdk will ignore it");
      continue;
    }
    // Has to come before any start: it may set `onlyForTrace` on the same object that the plugin's
    // constructor receives.
    if (!isNeeded(reporter, options)) continue;
    const { id, plugin } = options;
    // A class in the entry wins over one registered under the same id.
    if (plugin) start(reporter, options, plugin, " by option.plugin");
    else if (findPlugin(id)) {
      reporter.print(`${id} plugin already exists in window, init it immediately`);
      start(reporter, options, findPlugin(id));
    } else missing.push(options);
  }
  if (!missing.length) {
    reporter.print("no plugins need load from cdn");
    return;
  }
  const url = pluginsUrl(
    missing.map(({ id }) => id),
    reporter.cdn,
  );
  addScript(url, { crossorigin: true }).loaded.then(
    () => {
      // The registry is asked again, since the script has filled it by now. An id that is still
      // absent is printed and skipped by `start`.
      for (const options of missing) start(reporter, options, findPlugin(options.id));
    },
    (error) => reporter.print(error),
  );
}

/** A page may have the plugins' folder on a CDN of its own. */
function pluginsUrl(ids: string[], folder?: string) {
  // `join()` puts commas between the names: "flow" and "perf" give
  // `/??vigilo-flow.iife.js,vigilo-perf.iife.js` after the folder.
  if (folder) return `${folder}/??${ids.map(pluginFile).join()}`;
  const files = ids.map((id) => ownFiles[id] ?? `vigilo/${currentGeneration.version}/${pluginFile(id)}`);
  return `//${assetsHost}/??${files.join()}`;
}

const isPluginEntry = (value: unknown): value is PluginEntry =>
  isObject(value) && typeof value.id === "string" && value.id !== "";

/** Where the browser monitors the page itself, the only thing left to do is adding trace headers. */
function isNeeded(reporter: VigiloReporter, options: PluginEntry) {
  const { id, forceEnable, enableTrace } = options;
  if (!reporter._sdkEnv.useK7Monitor || !kernelPlugins.includes(id) || forceEnable) return true;
  reporter.print(
    `browzocore monitor has been enabled, so [${id}] plugin will be ignore. you can set the plugin option [ forceEnable ] as true to enable it.`,
  );
  if (id !== "interface" || !enableTrace) return false;
  // Written on the page's own entry. An entry given as a plain string has no `enableTrace`, so it
  // has already been turned down above.
  options.onlyForTrace = true;
  return true;
}

function start(reporter: VigiloReporter, options: PluginEntry, Plugin?: PluginClass, logSuffix = "") {
  const { id } = options;
  if (!Plugin) {
    reporter.print(`${id} plugin's constructor is not exist`);
    return;
  }
  try {
    new Plugin(options).init(reporter);
    reporter.print(`${id} plugin init success${logSuffix}`);
  } catch (error) {
    reporter.print(`${id} plugin init fail: `, error);
  }
}
