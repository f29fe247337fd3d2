import type { Compiled } from "./compile.ts";
import { digestOf, withDigest } from "./digests.ts";
import { sourceError } from "./error-message.ts";
import { fileFor } from "./module-formats.ts";
import { splitId } from "./module-id.ts";
import type { NamedPage } from "./pages.ts";
import { type ModuleFormat, type PageKind, type PublishedItem, pathsById } from "./published.ts";

/** One script or module of the manifest; the README of this folder tells what each field holds. */
export interface ManifestItem {
  id: string;
  release: string;
  page: PageKind | "any";
  file: string;
  bytes: number;
  compressed: number;
  dependencies: string[];
  also?: string[];
  alsoFiles?: Record<string, string>;
  copies?: string[];
  format?: ModuleFormat;
  /** Under `npm start`: why its source could not be compiled. */
  error?: string;
}

interface ManifestPage {
  id: string;
  url: string;
  file: string;
}

export interface Manifest {
  scripts: ManifestItem[];
  modules: ManifestItem[];
  pages: ManifestPage[];
}

export interface BuiltItem {
  item: PublishedItem;
  compiled: Compiled;
}

/**
 * The paths with digests, by those without. A loader seed names the folder of a package once, so the modules of a
 * package's release share a digest.
 */
export function placeFiles(built: BuiltItem[]) {
  const folders = new Map<string, { path: string; release: string; content: string }[]>();
  for (const { item, compiled } of built) {
    const { kind, release } = item;
    for (const [id, path] of pathsById(item)) {
      const folder = kind === "script" ? path : `${splitId(id).package} ${release}`;
      const files = folders.get(folder) ?? [];
      // The digest stands for the code in it.
      files.push({ path, release, content: fileFor(id, item, compiled.digest) });
      folders.set(folder, files);
    }
  }
  return new Map(
    [...folders.values()].flatMap((files) => {
      const contents = files.map(({ path, content }) => `${path} ${content}`);
      const digest = digestOf(contents.sort().join());
      return files.map(({ path, release }) => [path, withDigest(path, release, digest)] as const);
    }),
  );
}

function describe({ item, compiled }: BuiltItem, placed: Map<string, string>): ManifestItem {
  const { code, compressed, dependencies, error } = compiled;
  const files = pathsById(item).map(([id, path]) => [id, placed.get(path)!] as const);
  return {
    id: item.id,
    release: item.release,
    page: item.page ?? "any",
    file: files[0]![1],
    bytes: Buffer.byteLength(code),
    compressed,
    dependencies,
    ...(item.also && { also: item.also, alsoFiles: Object.fromEntries(files.slice(1)) }),
    copies: [item.file, ...(item.copies ?? [])],
    ...(item.format && { format: item.format }),
    ...(error && { error }),
  };
}

export const pageFile = ({ name }: NamedPage) => `pages/${name}.html`;

export function makeManifest(built: BuiltItem[], pages: NamedPage[], placed = placeFiles(built)): Manifest {
  const ofKind = (kind: PublishedItem["kind"]) =>
    built.filter(({ item }) => item.kind === kind).map((one) => describe(one, placed));
  return {
    scripts: ofKind("script"),
    modules: ofKind("module"),
    pages: pages.map((page) => ({
      id: page.name,
      url: `https://${page.host}${page.path}`,
      file: pageFile(page),
    })),
  };
}

/** Of modules that require each other, one would run before the other is there. */
export function refuseCycles(modules: Pick<ManifestItem, "id" | "dependencies">[]) {
  const seen = new Set<string>();
  function follow(id: string, path: string[]) {
    const cycle = [...path, id].slice(path.indexOf(id));
    if (path.includes(id)) throw sourceError(`${cycle.join(" requires ")}: none of them can come first.`);
    if (seen.has(id)) return;
    seen.add(id);
    for (const item of modules)
      if (item.id === id) for (const other of item.dependencies) follow(other, [...path, id]);
  }
  for (const { id } of modules) follow(id, []);
}
