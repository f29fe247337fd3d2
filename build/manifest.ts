import type { Compiled } from "./compile.ts";
import type { NamedPage } from "./pages.ts";
import type { ModuleFormat, PageKind, PublishedItem } from "./published.ts";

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
}

export interface ManifestPage {
  id: string;
  url: string;
  file: string;
}

export interface Manifest {
  scripts: ManifestItem[];
  modules: ManifestItem[];
  pages: ManifestPage[];
}

function describe(item: PublishedItem, { code, compressed, dependencies }: Compiled): ManifestItem {
  return {
    id: item.id,
    release: item.release,
    page: item.page ?? "any",
    file: item.file,
    bytes: Buffer.byteLength(code),
    compressed,
    dependencies,
    ...(item.also && { also: item.also, alsoFiles: item.alsoFiles }),
    ...(item.copies && { copies: item.copies }),
    ...(item.format && { format: item.format }),
  };
}

export const pageFile = ({ name }: NamedPage) => `pages/${name}.html`;

export function makeManifest(
  built: { item: PublishedItem; compiled: Compiled }[],
  pages: NamedPage[],
): Manifest {
  const ofKind = (kind: PublishedItem["kind"]) =>
    built.filter(({ item }) => item.kind === kind).map(({ item, compiled }) => describe(item, compiled));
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
