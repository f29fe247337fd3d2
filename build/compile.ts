import { createHash } from "node:crypto";
import { relative, resolve, sep } from "node:path";
import { gzipSync } from "node:zlib";
import { type Plugin, rolldown } from "rolldown";
import { type CacheEntry, cacheResult, isCurrent, readCache } from "./cache.ts";
import { digestOf } from "./digests.ts";
import { refuseWarnings } from "./error-message.ts";
import { toLocalHosts, toLocalSettings } from "./local-hosts.ts";
import { placeFiles } from "./manifest.ts";
import { wrapModule } from "./module-formats.ts";
import { root } from "./paths.ts";
import type { PublishedItem } from "./published.ts";
import { importsFor, releaseImports } from "./release-imports.ts";
import { shortHelpers } from "./short-helpers.ts";
import { compileStyles, inlineStyles } from "./styles.ts";
import { yamlData } from "./yaml-data.ts";

export interface Compiled {
  code: string;
  /** Its source map, as JSON. */
  map: string;
  digest: string;
  /** Its size with gzip. */
  compressed: number;
  /** Ids of the published modules that it loads through the loader. */
  dependencies: string[];
  /** The source files that went into it. */
  bundled: string[];
  /** The same, and those of the scripts whose digests it holds. */
  inputs: string[];
  /** Why it could not be compiled, where the code only says so. */
  error?: string;
}

/** Chromium heeds it at the very start of a response; to other browsers it is a comment. */
const eagerCompileHint = "//# allFunctionsCalledOnLoad\n";

/**
 * Turns one published entry into the file that pages load. In a module, an import of another published
 * module becomes a dependency; every other import goes into the file. Scripts are complete in themselves.
 * With a local port, the hosts of the settings are names on this machine, and the code stays readable.
 */
async function compile(
  item: PublishedItem,
  all: PublishedItem[],
  localPort?: number,
  loadedBy: string[] = [],
): Promise<Compiled> {
  if (item.entry.endsWith(".css")) return compileStyleSheet(item, localPort);
  const idOf = otherModules(item, all);
  const loadedLater = new Set<string>();
  const bundle = await rolldown({
    input: item.entry,
    cwd: root,
    platform: "browser",
    // A script may export something for its test.
    checks: { pluginTimings: false, missingNameOptionForIifeExport: false },
    onLog: refuseWarnings,
    // Where the bundler reads tsconfig.json, it drops the assumption and calls a helper for each class field.
    tsconfig: false,
    transform: {
      target: "es2017",
      assumptions: { setPublicClassFields: true },
      jsx: { runtime: "classic", pragma: "h", pragmaFrag: "Fragment" },
      typescript: { onlyRemoveTypeImports: true },
    },
    optimization: { inlineConst: true },
    plugins: [
      publishedImports(idOf),
      inlineStyles,
      yamlData,
      shortHelpers,
      releaseImports(async () => all),
      withoutAmd,
      builtScripts(all, localPort, [...loadedBy, item.id], loadedLater),
      localPort ? localSettings(localPort) : undefined,
    ],
  });
  const { output } = await bundle.generate({
    format: item.kind === "module" ? "cjs" : "iife",
    name: item.kind === "program" ? "program" : undefined,
    exports: item.kind === "script" ? "auto" : item.bare ? "default" : "named",
    // One file for each entry, also where it imports something late.
    codeSplitting: false,
    externalLiveBindings: false,
    generatedCode: { preset: "es2015", symbols: false },
    minify: localPort ? "dce-only" : true,
    // No comment in the file names its map: in a combo it would stand for all the other files too.
    sourcemap: "hidden",
    sourcemapPathTransform: (source, mapFile) => relative(root, resolve(mapFile, "..", source)),
    comments: false,
    strict: false,
  });
  const bundled = await bundle.watchFiles;
  await bundle.close();
  const [chunk] = output;
  const dependencies = chunk.imports;
  const isModule = item.kind === "module";
  const hint = item.eager ? eagerCompileHint : "";
  const code = hint + (isModule ? wrapModule(item, dependencies, chunk.code.trim()) : chunk.code);
  const { sources = [], sourcesContent, names = [], mappings = "" } = chunk.map ?? {};
  // The hint and a module's wrapper each put a line before the mapped code.
  const addedLines = (hint ? ";" : "") + (isModule ? ";" : "");
  const map = { version: 3, sources, sourcesContent, names, mappings: addedLines + mappings };
  return {
    ...measure(code),
    map: JSON.stringify(map),
    dependencies,
    bundled,
    inputs: [...bundled, ...loadedLater],
  };
}

const measure = (code: string) => ({
  code,
  digest: digestOf(code),
  compressed: gzipSync(code, { level: 9 }).length,
});

/** The modules that an import turns into dependencies of this one, by their entry files. */
function otherModules(item: PublishedItem, all: PublishedItem[]) {
  const others =
    item.kind === "module" ? all.filter(({ kind, entry }) => kind === "module" && entry !== item.entry) : [];
  return new Map(others.map(({ entry, id }) => [entry, id]));
}

function publishedImports(idOf: Map<string, string>): Plugin {
  return {
    name: "published-imports",
    async resolveId(source, importer) {
      if (!importer) return null;
      const found = await this.resolve(source, importer);
      const id = found && idOf.get(found.id.split("/").join(sep));
      if (!id) return found;
      // Helpers do nothing at import, so a bundle that only passes one by, in an api.ts, doesn't depend on it.
      const isHelper = relative(root, found.id).startsWith(`src${sep}shared${sep}`);
      return { id, external: true, moduleSideEffects: !isHelper };
    },
  };
}

/** Bundled, this library would hand itself to a page's AMD loader instead of to us. */
const withoutAmd: Plugin = {
  name: "without-amd",
  transform: {
    filter: { id: /node_modules[\\/]lz-string[\\/]/ },
    handler: (code) => ({ code: code.replace("define.amd", "false"), map: null }),
  },
};

/**
 * `import { file, integrity } from "built:html2canvas"` gives the path and the digest of a script that this one
 * loads later, both of the same build of it.
 */
const builtScripts = (
  all: PublishedItem[],
  localPort: number | undefined,
  loadedBy: string[],
  inputs: Set<string>,
) =>
  importsFor("built", async (id) => {
    const script = all.find((other) => other.kind === "script" && other.id === id);
    if (!script) throw new Error(`built:${id} names no published script.`);
    if (loadedBy.includes(id))
      throw new Error(`${[...loadedBy, id].join(" loads ")}: none of them can hold the next one's digest.`);
    const compiled = await compile(script, all, localPort, loadedBy);
    for (const input of [...compiled.inputs, ...script.tableSources]) inputs.add(input);
    const file = placeFiles([{ item: script, compiled }]).get(script.file);
    const integrity = `sha384-${createHash("sha384").update(compiled.code).digest("base64")}`;
    return `export const file = ${JSON.stringify(file)}, integrity = "${integrity}";`;
  });

export function localSettings(port: number): Plugin {
  return {
    name: "local-settings",
    transform: {
      filter: { id: /shared[\\/]settings[\\/]/ },
      // Lines stay where they are, so the source map holds.
      handler: (code) => ({ code: toLocalSettings(code, port), map: null }),
    },
  };
}

function compileStyleSheet(item: PublishedItem, localPort?: number): Compiled {
  const styles = compileStyles(item.entry, { minify: !localPort });
  const code = localPort ? toLocalHosts(styles.code, localPort) : styles.code;
  return { ...styles, ...measure(code), dependencies: [], bundled: styles.inputs };
}

/** Do the tables still say the same of what goes into a file and what is left to the loader? */
function fitsTables({ bundled, dependencies }: Compiled, item: PublishedItem, all: PublishedItem[]) {
  const idOf = otherModules(item, all);
  const ids = new Set(idOf.values());
  return !bundled.some((file) => idOf.has(file)) && dependencies.every((id) => ids.has(id));
}

/**
 * Compiles on demand. What it has compiled stays good, also for the next process, until a source file or what
 * the tables say of it changes.
 */
export class Compiler {
  private results = new Map<string, Promise<CacheEntry<Compiled> | undefined>>();

  constructor(private localPort?: number) {}

  async compile(item: PublishedItem, all: PublishedItem[]): Promise<Compiled> {
    if (item.error) throw new Error(item.error);
    const key = JSON.stringify([this.localPort, item]);
    const before = this.results.get(key) ?? readCache<Compiled>(key);
    // Who asks while a file is being compiled waits for that result.
    const now = before.then(async (known) => {
      if (known && isCurrent(known) && fitsTables(known.result, item, all)) return known;
      const started = Date.now();
      return cacheResult(key, await compile(item, all, this.localPort), started);
    });
    this.results.set(
      key,
      now.catch(() => undefined),
    );
    return (await now).result;
  }
}
