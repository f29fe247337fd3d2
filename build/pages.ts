import { existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { assetsHost } from "../src/shared/settings/cdn.ts";
import { developerDocsHost } from "../src/shared/settings/sites.ts";
import type { DocumentParts } from "./document.ts";
import { sourceError } from "./error-message.ts";
import { inlineJson } from "./escape.ts";
import { inlinePrograms } from "./inline-programs.ts";
import { loadFresh } from "./load-fresh.ts";
import type { Manifest, ManifestItem } from "./manifest.ts";
import { root } from "./paths.ts";
import type { PageKind } from "./published.ts";
import { releaseImports } from "./release-imports.ts";
import { makeSeed, type Seed } from "./seed.ts";

/** A page shell: `pages/<name>/shell.ts` exports one as `page`. */
export interface PageShell {
  title: string;
  /** What there is to see, in a sentence; `npm start` lists it. */
  about: string;
  /** The host and path on which the page is served. */
  host: string;
  path: string;
  /** What it is made for; without this, both. */
  device?: "phone" | "desktop";
  /** Queries worth opening, by a label: `{ "Sold out": "?id=7" }`. The first one opens the page. */
  samples?: Record<string, string>;
  /** More of them, which need a desktop's size although the others open at a phone's. */
  desktopSamples?: Record<string, string>;
  /** A server writes data into it for each request: a service has the route, and calls `content.renderPage`. */
  isTemplate?: true;
  /** The page's document. Host names in it are the deployment's own; `npm start` turns them into local ones. */
  html(tools: PageTools): string;
}

export interface PageTools {
  /** The loader configuration for the modules that the page starts from. */
  seed(ids: string[], page?: PageKind): Seed;
  /** The URL of one script, or of several joined in the given order. */
  scripts(...ids: string[]): string;
  /** The URL of a style sheet. */
  styles(id: string): string;
  /** A value as script text that can stand inside a script element. */
  inline(value: unknown): string;
  /** A whole document with the head that all shells share. */
  document(parts: DocumentParts): string;
}

export interface NamedPage extends PageShell {
  name: string;
  /** Only shows a library at work: served by `npm start`, never shipped. */
  isExample: boolean;
}

/** What a `shell.ts` exports: one page, named after its folder, or several by their names. */
interface ShellModule {
  page?: PageShell;
  pages?: Record<string, PageShell>;
}

/** With `keepsBroken`, a shell that can't be read costs only its own pages, and they say why. */
export async function readPages({ keepsBroken = false } = {}): Promise<NamedPage[]> {
  const folders = ["pages", "examples"].flatMap((parent) =>
    readdirSync(join(root, parent)).map((folder) => {
      const pages = readShell(parent, folder);
      return keepsBroken ? pages.catch((error) => brokenPages(parent, folder, error)) : pages;
    }),
  );
  const pages = (await Promise.all(folders)).flat();
  if (!keepsBroken) refuseDoubles(pages);
  return pages;
}

export function refuseDoubles(pages: NamedPage[]) {
  const names = new Set<string>();
  const namesByUrl = new Map<string, string>();
  for (const { name, host, path } of pages) {
    const url = host + path;
    if (names.has(name)) throw sourceError(`Two pages are named ${name}, and would be written to one file.`);
    if (namesByUrl.has(url))
      throw sourceError(`The pages ${namesByUrl.get(url)} and ${name} have one URL: ${url}`);
    names.add(name);
    namesByUrl.set(url, name);
  }
}

async function readShell(parent: string, folder: string): Promise<NamedPage[]> {
  const file = join(root, parent, folder, "shell.ts");
  if (!existsSync(file)) return [];
  const { page, pages } = await loadFresh<ShellModule>(file, [releaseImports(), inlinePrograms]);
  const byName = { ...(page && { [folder]: page }), ...pages };
  for (const [name, { host, path }] of Object.entries(byName))
    if (!host || !path?.startsWith("/"))
      throw sourceError(`${name} needs a host, and a path that begins with "/".`, file);
  const named = Object.entries(byName).map(([name, shell]) => ({
    ...shell,
    name,
    isExample: parent === "examples",
    html(tools: PageTools) {
      try {
        return shell.html(tools);
      } catch (error) {
        throw sourceError(error, file);
      }
    },
  }));
  if (!named.length) throw sourceError("It exports neither `page` nor `pages`.", file);
  lastRead.set(folder, named);
  return named;
}

/** The pages of each folder as they were before their shell broke. */
const lastRead = new Map<string, NamedPage[]>();

/** Where such a page was never read, nothing is known of it but its folder. */
function brokenPages(parent: string, folder: string, error: Error): NamedPage[] {
  const unknown = {
    ...{ name: folder, title: folder, about: `${parent}/${folder}/shell.ts can't be read.` },
    ...{ host: developerDocsHost, path: encodeURI(`/${parent}/${folder}`), isExample: parent === "examples" },
  };
  const html = () => {
    throw error;
  };
  return (lastRead.get(folder) ?? [unknown]).map((page) => ({ ...page, html }));
}

const documentFile = join(root, "build", "document.ts");

export async function renderPage(page: PageShell, manifest: Pick<Manifest, "scripts" | "modules">) {
  const { htmlDocument } = await loadFresh<typeof import("./document.ts")>(documentFile, [inlinePrograms]);
  function fileOf(items: ManifestItem[], id: string) {
    const item = items.find((one) => one.id === id);
    if (!item) throw new Error(`It asks for ${id}, which nothing publishes.`);
    if (item.error) throw new Error(item.error);
    return item.file;
  }
  return page.html({
    document: htmlDocument,
    seed: (ids, kind) => makeSeed(manifest.modules, ids, assetsHost, kind),
    scripts(...ids) {
      const files = ids.map((id) => fileOf(manifest.scripts, id));
      return files.length === 1 ? `//${assetsHost}/${files[0]}` : `//${assetsHost}/??${files.join(",")}`;
    },
    styles: (id) => `//${assetsHost}/${fileOf(manifest.modules, id)}`,
    inline: inlineJson,
  });
}
