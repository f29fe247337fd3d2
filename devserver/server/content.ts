import { Compiler } from "../../build/compile.ts";
import { describe, type Manifest } from "../../build/manifest.ts";
import { type NamedPage, readPages, renderPage } from "../../build/pages.ts";
import { type PublishedItem, readPublished } from "../../build/published.ts";

/** The built files and pages, always as the sources stand now. */
export class Content {
  private compilers = new Map<number | undefined, Compiler>();

  /** `port` gives the port for local host names, or nothing when the deployment's names are kept. */
  constructor(private port: () => number | undefined) {}

  /** Files that nothing publishes, by their paths: what a test or a measurement brings along. */
  readonly added = new Map<string, string>();

  async file(path: string) {
    const [text] = await this.files([path]);
    return text;
  }

  /** The built files of some paths; nothing in the place of one that doesn't exist. */
  async files(paths: string[]) {
    const published = paths.every((path) => this.added.has(path)) ? [] : await readPublished();
    return Promise.all(
      paths.map(async (path) => {
        const item = published.find(({ file }) => file === path);
        return item ? (await this.compile(item, published)).code : this.added.get(path);
      }),
    );
  }

  async manifest(): Promise<Manifest> {
    const published = await readPublished();
    const items = await Promise.all(
      published.map(async (item) => ({
        kind: item.kind,
        ...describe(item, await this.compile(item, published)),
      })),
    );
    const of = (wanted: string) =>
      items.filter(({ kind }) => kind === wanted).map(({ kind: _, ...item }) => item);
    return { scripts: of("script"), modules: of("module") };
  }

  pages = readPages;

  async renderPage(page: NamedPage) {
    return renderPage(page, await this.manifest());
  }

  private compile(item: PublishedItem, all: PublishedItem[]) {
    const port = this.port();
    const compiler = this.compilers.get(port) ?? new Compiler(port);
    this.compilers.set(port, compiler);
    return compiler.compile(item, all);
  }
}
