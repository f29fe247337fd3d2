import { deviceOneId } from "../../shared/device-one-id";
import { hasOwn, isObject, type UnknownRecord } from "../../shared/objects";
import type { ClientOptions } from "./client-options";
import { overseas } from "./overseas-plugin";
import { getQuery, getWindow, log } from "./page-helpers";

export interface ClientArguments {
  data?: unknown;
  key?: string;
  config: ClientOptions;
}

/** Changes the arguments of a request in place and calls `next`, at once or later. */
export interface ArgumentPlugin {
  argumentPreprocess(args: ClientArguments, next: () => void): void;
}

/** Parameters that a plugin adds never replace those of the caller. */
function addParams({ config }: ClientArguments, getParams: () => UnknownRecord) {
  if (getWindow()) config.params = { ...getParams(), ...config.params };
}

function queryParams(...names: string[]) {
  const params: Record<string, string> = {};
  for (const name of names) {
    const value = getQuery(name);
    if (value) params[name] = value;
  }
  return params;
}

const builtIn: Record<string, (args: ClientArguments) => void> = {
  userId: (args) => addParams(args, () => deviceOneId(queryParams("_oneId", "orvqdeviceid"), log)),
  utcpDebug: (args) => addParams(args, () => queryParams("customUserId", "debug")),
  bottom({ config }) {
    if (getWindow()?.$mosaiko?.forceWholePageUseBackup) config.directUseBackup = true;
  },
  utcp: (args) => addParams(args, () => ({ curPageUrl: encodeURIComponent(location.href) })),
  oversea: overseas,
};

const defaultPlugins = ["userId", "utcpDebug", "bottom", "utcp"];

/** The plugins to run: an array as given, none for the string "false", else the default ones. */
export function checkPlugins(plugins: unknown): unknown[] {
  if (Array.isArray(plugins)) return [...plugins];
  return plugins === "false" ? [] : defaultPlugins;
}

/** Runs the plugins, names of built-in ones or objects, one after another. Other entries are skipped. */
export function usePlugins(
  plugins: unknown[],
  step: keyof ArgumentPlugin,
  args: ClientArguments,
  onDone: () => void,
) {
  if (!plugins.length) {
    onDone();
    return;
  }
  const [plugin, ...rest] = plugins;
  let hasContinued = false;
  const next = () => {
    if (hasContinued) return;
    hasContinued = true;
    usePlugins(rest, step, args, onDone);
  };
  try {
    const operation = isObject(plugin) && plugin[step];
    if (typeof operation === "function") {
      operation.call(plugin, args, next);
    } else {
      if (typeof plugin === "string" && hasOwn(builtIn, plugin)) builtIn[plugin]?.(args);
      next();
    }
  } catch (error) {
    // What is thrown inside `next` is not this plugin's error.
    if (hasContinued) throw error;
    log(error);
    next();
  }
}
