import { Compiler } from "../../build/compile.ts";
import { type Manifest, makeManifest } from "../../build/manifest.ts";
import { fileFor } from "../../build/module-formats.ts";
import { type NamedPage, readPages, renderPage } from "../../build/pages.ts";
import { filesOf, type PublishedItem, readPublished } from "../../build/published.ts";

/** The built files and pages, examples included, always as the sources stand now. */
export class Content {
  private compilers = new Map<number | undefined, Compiler>();

  /** `port` gives the port for local host names, or undefined when pages use the deployment's names. */
  constructor(private port: () => number | undefined) {}

  /** Files that nothing publishes, by their paths: what a test or a measurement brings along. */
  readonly added = new Map<string, string>();

  async file(path: string) {
    const [code] = await this.files([path]);
    return code;
  }

  /** The built files of some paths; undefined in the place of one that doesn't exist. */
  async files(paths: string[]) {
    return (await this.lookUp(paths)).map((file) => file?.code);
  }

  /** The source map of those files that exist, joined by line breaks. */
  async sourceMap(paths: string[]) {
    const sections = [];
    let line = 0;
    for (const file of await this.lookUp(paths)) {
      if (file?.map) sections.push({ offset: { line, column: 0 }, map: JSON.parse(file.map) });
      line += file?.code.split("\n").length ?? 0;
    }
    return { version: 3, sections };
  }

  async manifest(): Promise<Manifest> {
    const published = await readPublished();
    const built = published.map(async (item) => ({ item, compiled: await this.compile(item, published) }));
    return makeManifest(await Promise.all(built), await readPages());
  }

  pages = readPages;

  async renderPage(page: NamedPage) {
    return renderPage(page, await this.manifest());
  }

  private async lookUp(paths: string[]) {
    const published = paths.every((path) => this.added.has(path)) ? [] : await readPublished();
    const byPath = new Map(
      published.flatMap((item) => filesOf(item).map(({ id, file }) => [file, { id, item }] as const)),
    );
    return Promise.all(
      paths.map(async (path): Promise<{ code: string; map?: string } | undefined> => {
        const added = this.added.get(path);
        const found = byPath.get(path);
        if (!found) return added === undefined ? undefined : { code: added };
        const { code, map } = await this.compile(found.item, published);
        return { code: fileFor(found.id, found.item, code), map };
      }),
    );
  }

  private compile(item: PublishedItem, all: PublishedItem[]) {
    const port = this.port();
    const compiler = this.compilers.get(port) ?? new Compiler(port);
    this.compilers.set(port, compiler);
    return compiler.compile(item, all);
  }
}
