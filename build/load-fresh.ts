import { type Plugin, rolldown } from "rolldown";
import { type CacheEntry, cacheResult, isCurrent, readCache } from "./cache.ts";
import { refuseWarnings, sourceError } from "./error-message.ts";
import { inlineStyles } from "./styles.ts";

interface Bundle {
  code: string;
  inputs: string[];
}

const loaded = new Map<string, CacheEntry<Bundle> & { exports: Promise<unknown> }>();

/** Imports a file of this project as it stands now: a change in it, or in what it imports, counts at once. */
export async function loadFresh<T>(file: string, plugins: Plugin[] = []): Promise<T> {
  let known = loaded.get(file);
  if (!known || !isCurrent(known)) {
    const cached = await readCache<Bundle>(file);
    const entry = cached && isCurrent(cached) ? cached : await bundleForNode(file, plugins);
    const exports = import(
      `data:text/javascript;base64,${Buffer.from(entry.result.code).toString("base64")}`
    ).catch((error) => {
      throw sourceError(error, file);
    });
    known = { ...entry, exports };
    loaded.set(file, known);
  }
  return known.exports as Promise<T>;
}

/** The files that the last import of this one was made of. */
export const sourcesOf = (file: string) => loaded.get(file)?.result.inputs ?? [];

async function bundleForNode(file: string, plugins: Plugin[]): Promise<CacheEntry<Bundle>> {
  const started = Date.now();
  const bundle = await rolldown({
    input: file,
    platform: "node",
    checks: { pluginTimings: false },
    onLog: refuseWarnings,
    plugins: [inlineStyles, ...plugins],
  });
  const { output } = await bundle.generate({ format: "esm" }).catch((error) => {
    throw sourceError(error, file);
  });
  const inputs = await bundle.watchFiles;
  await bundle.close();
  return cacheResult(file, { code: output[0].code, inputs }, started);
}
