import { globalsByName } from "../../shared/runtime";
import type { PluginClass } from "./plugin-contract";

/** A plugin's script leaves its class in a global: that of "jserror" is `vigiloJserrorPlugin`. */
const globalName = (id: string) => `vigilo${id.charAt(0).toUpperCase()}${id.slice(1)}Plugin`;

export function registerPlugin(id: string, plugin: PluginClass) {
  globalsByName[globalName(id)] = plugin;
}

export function findPlugin(id: string) {
  const plugin = globalsByName[globalName(id)];
  return isClass(plugin) ? plugin : undefined;
}

const isClass = (value: unknown): value is PluginClass => typeof value === "function";
