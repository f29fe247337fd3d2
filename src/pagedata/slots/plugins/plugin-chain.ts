import { hasOwn, isObject } from "../../../shared/values/objects";
import { isFunction } from "../page-helpers";

export interface PluginSet<Args> {
  /** The plugins that pages ask for by name. */
  builtIn: Record<string, (args: Args) => unknown>;
  /** A plugin that fails doesn't stop the chain. */
  onError(error: unknown): void;
}

/**
 * Runs plugins one after another; each changes `args` in place. An entry is the name of a built-in one, or an
 * object whose `argumentPreprocess(args, next)` calls `next` at once or later. Other entries are skipped.
 */
export function usePlugins<Args>(plugins: unknown[], set: PluginSet<Args>, args: Args, onDone: () => void) {
  if (!plugins.length) {
    onDone();
    return;
  }
  const [plugin, ...rest] = plugins;
  let hasContinued = false;
  const next = () => {
    if (hasContinued) return;
    hasContinued = true;
    usePlugins(rest, set, args, onDone);
  };
  try {
    if (isObject(plugin) && isFunction(plugin.argumentPreprocess)) {
      plugin.argumentPreprocess(args, next);
      return;
    }
    const result = typeof plugin === "string" && hasOwn(set.builtIn, plugin) && set.builtIn[plugin]?.(args);
    if (result instanceof Promise) result.catch(set.onError).then(next);
    else next();
  } catch (error) {
    // What is thrown inside `next` is not this plugin's error.
    if (hasContinued) throw error;
    set.onError(error);
    next();
  }
}
