import type { Plugin, SharedValues } from "../types";

/** `$cbmqGlobalConfig`. Whichever script of the library needs it first creates it. */
export function globalConfig() {
  const values: SharedValues = {};
  window.$cbmqGlobalConfig ??= { get: () => values, set: (more) => void Object.assign(values, more) };
  return window.$cbmqGlobalConfig;
}

/** The core runs after the plugins' scripts, and calls them in this order. */
export function registerPlugin(plugin: Plugin) {
  globalConfig();
  if (!Array.isArray(window.$cbmq_config_plugins)) window.$cbmq_config_plugins = [];
  window.$cbmq_config_plugins.push(plugin);
}
