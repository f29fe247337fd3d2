import type { PublishedTable } from "../../build/published.ts";
import { pluginFile } from "./vigilo/plugin-contract.ts";
import { version } from "./vigilo/version.ts";

/** The reporter looks for its plugins next to its own file, all in one folder, whatever their own releases. */
const plugin = (id: string, release: string, entry: string, budget: number) => ({
  id: `vigilo-${id}`,
  release,
  budget,
  entry: `vigilo/plugins/${entry}`,
  file: `vigilo/${version}/${pluginFile(id)}`,
});

export const published: PublishedTable = {
  scripts: [
    { id: "vigilo", release: version, entry: "vigilo/vigilo.ts", budget: 8 },
    plugin("jserror", "2.0.8", "script-errors.ts", 1),
    plugin("resource", "2.0.3", "failed-resources.ts", 1.5),
  ],
};
