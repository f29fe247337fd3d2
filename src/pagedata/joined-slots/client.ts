import { isFalse } from "../../shared/values/flags";
import { usePlugins } from "../slots/plugins/plugin-chain";
import { createIO } from "./io";
import { SrtvBottom } from "./srtv-bottom";
import type { IO, JoinedBuild, PluginArguments } from "./types";

/** What all requests of one build share. */
export interface Client {
  build: JoinedBuild;
  io: IO;
  bottom: SrtvBottom;
}

export function createClient(build: JoinedBuild): Client {
  const io = createIO(build);
  return { build, io, bottom: new SrtvBottom(build, io) };
}

/** Lets the plugins that the options name change the arguments of a request. */
export function preprocessArguments({ build }: Client, args: PluginArguments, onDone: () => void) {
  usePlugins(checkPlugins(build, args.config.plugins), build, args, onDone);
}

function checkPlugins({ defaultPlugins }: JoinedBuild, plugins: unknown): unknown[] {
  if (Array.isArray(plugins)) return plugins;
  return isFalse(plugins) ? [] : defaultPlugins;
}
