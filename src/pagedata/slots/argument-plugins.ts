import { deviceOneId } from "../../shared/device-one-id";
import { overseas } from "./overseas-plugin";
import { getQuery, getWindow, log } from "./page-helpers";

export interface ClientArguments {
  data?: any;
  key?: string;
  callback?: Function;
  config: Record<string, any>;
}

/** Changes the arguments of a request in place and calls `next`, at once or later. */
export interface ArgumentPlugin {
  argumentPreprocess(args: ClientArguments, next: () => void): void;
}

/** Parameters that a plugin adds never replace those of the caller. */
const addParams =
  (find: (page: any) => Record<string, any>) =>
  ({ config }: ClientArguments) => {
    const page = getWindow();
    if (page) config.params = { ...find(page), ...config.params };
  };

const queryParams = (...names: string[]) => {
  const params: Record<string, string> = {};
  for (const name of names) {
    const value = getQuery(name);
    if (value) params[name] = value;
  }
  return params;
};

const builtIn: Record<string, (args: ClientArguments) => void> = {
  userId: addParams(() => deviceOneId(queryParams("_oneId", "orvqdeviceid"), log)),
  utcpDebug: addParams(() => queryParams("customUserId", "debug")),
  bottom({ config }) {
    if (getWindow()?.$mosaiko?.forceWholePageUseBackup) config.directUseBackup = true;
  },
  utcp: addParams((page) => ({ curPageUrl: encodeURIComponent(page.location.href) })),
  oversea: overseas,
};

const defaultPlugins = ["userId", "utcpDebug", "bottom", "utcp"];

/** The plugins to run: a list as given, none for the text "false", else the usual ones. */
export function checkPlugins(plugins: unknown): (string | ArgumentPlugin)[] {
  if (Array.isArray(plugins)) return [...plugins];
  return plugins === "false" ? [] : defaultPlugins;
}

/** Runs the plugins one after another; `done` follows the last one. */
export function usePlugins(
  plugins: (string | ArgumentPlugin)[],
  step: "argumentPreprocess",
  args: ClientArguments,
  done: () => void,
) {
  const [plugin, ...rest] = plugins;
  if (plugin === undefined) {
    done();
    return;
  }
  let isOver = false;
  const next = () => {
    if (isOver) return;
    isOver = true;
    usePlugins(rest, step, args, done);
  };
  try {
    if (typeof plugin !== "string" && plugin?.[step]) {
      plugin[step](args, next);
    } else {
      builtIn[plugin as string]?.(args);
      next();
    }
  } catch (error) {
    // What was thrown after the plugin went on is not the plugin's.
    if (isOver) throw error;
    log(error);
    next();
  }
}
