import type { Compiled } from "./compile.ts";
import type { PageKind, PublishedItem } from "./published.ts";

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
}

export interface Manifest {
  scripts: ManifestItem[];
  modules: ManifestItem[];
}

export function describe(item: PublishedItem, { code, compressed, dependencies }: Compiled): ManifestItem {
  return {
    id: item.id,
    release: item.release,
    page: item.page ?? "any",
    file: item.file,
    bytes: Buffer.byteLength(code),
    compressed,
    dependencies,
    ...(item.also && { also: item.also }),
  };
}
