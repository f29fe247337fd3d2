import { readFile } from "node:fs/promises";
import { join, sep } from "node:path";
import { transform as transformCss } from "lightningcss";
import { type Plugin, rolldown } from "rolldown";
import { lastChange } from "./load-fresh.ts";
import { toLocalHosts } from "./local-hosts.ts";
import { root } from "./paths.ts";
import type { PublishedItem } from "./published.ts";

export interface Compiled {
  code: string;
  /** Ids of the published modules that it loads through the loader. */
  dependencies: string[];
  /** The source files that went into it. */
  inputs: string[];
}

const settingsFile = join(root, "src", "shared", "settings.ts");

/**
 * Turns one published entry into the file that pages load. In a module, an import of another published
 * module becomes a dependency; every other import goes into the file. Scripts are complete in themselves.
 * With a local port, the hosts of the settings are names on this machine.
 */
export async function compile(
  item: PublishedItem,
  all: PublishedItem[],
  localPort?: number,
): Promise<Compiled> {
  if (item.entry.endsWith(".css")) return compileStyles(item);
  const idOf = new Map(
    item.kind === "module"
      ? all
          .filter((other) => other.kind === "module" && other.entry !== item.entry)
          .map((other) => [other.entry, other.id])
      : [],
  );
  const bundle = await rolldown({
    input: item.entry,
    cwd: root,
    platform: "browser",
    transform: { target: "es2017" },
    plugins: [publishedImports(idOf), localPort ? localSettings(localPort) : undefined],
  });
  const { output } = await bundle.generate({
    format: item.kind === "module" ? "cjs" : "iife",
    exports: item.kind === "script" ? "auto" : item.bare ? "default" : "named",
    externalLiveBindings: false,
    generatedCode: { preset: "es2015", symbols: false },
    minify: true,
    comments: false,
    strict: false,
  });
  await bundle.close();
  const [chunk] = output;
  const dependencies = chunk.imports;
  return {
    code: item.kind === "module" ? defineCall(item.id, dependencies, chunk.code) : chunk.code,
    dependencies,
    inputs: chunk.moduleIds.filter((id) => !id.startsWith("\0")).concat(settingsFile),
  };
}

function defineCall(id: string, dependencies: string[], code: string) {
  const list = dependencies.length ? `${JSON.stringify(dependencies)},` : "";
  return `define(${JSON.stringify(id)},${list}function(require,exports,module){${code.trim()}\n});`;
}

function publishedImports(idOf: Map<string, string>): Plugin {
  return {
    name: "published-imports",
    async resolveId(source, importer) {
      if (!importer) return null;
      const found = await this.resolve(source, importer);
      const id = found && idOf.get(found.id.split("/").join(sep));
      return id ? { id, external: true } : found;
    },
  };
}

function localSettings(port: number): Plugin {
  return {
    name: "local-settings",
    transform: {
      filter: { id: /settings\.ts$/ },
      handler: (code, id) => (id === settingsFile ? toLocalHosts(code, port) : null),
    },
  };
}

async function compileStyles(item: PublishedItem): Promise<Compiled> {
  const { code } = transformCss({ filename: item.entry, code: await readFile(item.entry), minify: true });
  return { code: code.toString(), dependencies: [], inputs: [item.entry] };
}

/** Compiles on demand and keeps the result until one of its source files changes. */
export class Compiler {
  private done = new Map<string, { time: number; result: Promise<Compiled> }>();

  constructor(private localPort?: number) {}

  async compile(item: PublishedItem, all: PublishedItem[]): Promise<Compiled> {
    const known = this.done.get(item.file);
    if (known) {
      const result = await known.result.catch(() => undefined);
      if (result && lastChange(result.inputs) === known.time) return result;
    }
    const entry = { time: 0, result: compile(item, all, this.localPort) };
    this.done.set(item.file, entry);
    const result = await entry.result;
    entry.time = lastChange(result.inputs);
    return result;
  }
}
