import { statSync } from "node:fs";
import { rolldown } from "rolldown";
import { inlineStyles } from "./styles.ts";

/** The time of the newest change in a set of files; a missing file counts as changed now. */
export function lastChange(files: string[]) {
  return Math.max(
    0,
    ...files.map((file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? Date.now()),
  );
}

const loaded = new Map<string, { time: number; inputs: string[]; exports: Promise<unknown> }>();

/** Imports a file of this project as it stands now: a change in it, or in what it imports, counts at once. */
export async function loadFresh<T>(file: string): Promise<T> {
  const known = loaded.get(file);
  if (known && lastChange(known.inputs) === known.time) return known.exports as Promise<T>;
  const bundle = await rolldown({
    input: file,
    platform: "node",
    checks: { pluginTimings: false },
    plugins: [inlineStyles],
  });
  const { output } = await bundle.generate({ format: "esm" });
  const inputs = await bundle.watchFiles;
  await bundle.close();
  const exports = import(`data:text/javascript;base64,${Buffer.from(output[0].code).toString("base64")}`);
  loaded.set(file, { time: lastChange(inputs), inputs, exports });
  return exports;
}
