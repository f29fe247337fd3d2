import { existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { assetsHost } from "../src/shared/settings/cdn.ts";
import { type DocumentParts, htmlDocument } from "./document.ts";
import { loadFresh } from "./load-fresh.ts";
import type { Manifest } from "./manifest.ts";
import { root } from "./paths.ts";
import type { PageKind } from "./published.ts";
import { makeSeed, type Seed } from "./seed.ts";

/** A page shell: `pages/<name>/shell.ts` exports one as `page`. */
export interface PageShell {
  title: string;
  /** What there is to see, in a sentence; `npm start` lists it. */
  about: string;
  /** The host and path on which the page is served. */
  host: string;
  path: string;
  /** The page's document. Host names in it are the deployment's own; `npm start` turns them into local ones. */
  html(tools: PageTools): string;
}

export interface PageTools {
  /** The loader configuration for the modules that the page starts from. */
  seed(ids: string[], page?: PageKind): Seed;
  /** The address of one script, or of several joined in the given order. */
  scripts(...ids: string[]): string;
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

export async function readPages(): Promise<NamedPage[]> {
  const folders = ["pages", "examples"].flatMap((parent) =>
    readdirSync(join(root, parent)).map((name) => ({
      parent,
      name,
      shell: join(root, parent, name, "shell.ts"),
    })),
  );
  return Promise.all(
    folders
      .filter(({ shell }) => existsSync(shell))
      .map(async ({ parent, name, shell }) => {
        const { page } = await loadFresh<{ page: PageShell }>(shell);
        return { ...page, name, isExample: parent === "examples" };
      }),
  );
}

export function renderPage(page: PageShell, manifest: Manifest) {
  return page.html({
    document: htmlDocument,
    seed: (ids, kind) => makeSeed(manifest.modules, ids, assetsHost, kind),
    scripts(...ids) {
      const files = ids.map((id) => {
        const item = manifest.scripts.find((script) => script.id === id);
        if (!item)
          throw new Error(`The page "${page.title}" asks for the script ${id}, which nothing publishes.`);
        return item.file;
      });
      return files.length === 1 ? `//${assetsHost}/${files[0]}` : `//${assetsHost}/??${files.join(",")}`;
    },
    // "<" could end the script element; older browsers take the other two for ends of lines.
    inline: (value) => JSON.stringify(value).replace(/[<\u2028\u2029]/g, unicodeEscape),
  });
}

const unicodeEscape = (character: string) => `\\u${character.charCodeAt(0).toString(16).padStart(4, "0")}`;
