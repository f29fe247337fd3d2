import type { ClientOptions } from "../client-options";
import { log } from "../page-helpers";
import { bottom, debugParams, userId, utcp } from "./common-plugins";
import { overseas } from "./overseas-plugin";
import { type PluginSet, usePlugins } from "./plugin-chain";

export interface ClientArguments {
  data?: unknown;
  key?: string;
  config: ClientOptions;
}

const pluginSet: PluginSet<ClientArguments> = {
  builtIn: {
    userId,
    utcpDebug: (args) => debugParams(args, "customUserId", "debug"),
    bottom,
    utcp,
    oversea: overseas,
  },
  onError: log,
};

/** The plugins to run: an array as given, none for the string "false", else the default ones. */
function checkPlugins(plugins: unknown): unknown[] {
  if (Array.isArray(plugins)) return plugins;
  return plugins === "false" ? [] : ["userId", "utcpDebug", "bottom", "utcp"];
}

/** Lets the plugins that the options name change the arguments of a request. */
export function preprocessArguments(args: ClientArguments, onDone: () => void) {
  usePlugins(checkPlugins(args.config?.plugins), pluginSet, args, onDone);
}
