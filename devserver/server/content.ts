import { Compiler } from "../../build/compile.ts";
import { type Manifest, makeManifest } from "../../build/manifest.ts";
import { fileFor } from "../../build/module-formats.ts";
import { type NamedPage, readPages, renderPage } from "../../build/pages.ts";
import { filesOf, type PublishedItem, readPublished } from "../../build/published.ts";

/**
 * The built files and pages, examples included. Under local names they follow every change of the sources; tests
 * and measurements get them as they stood when first asked for, which saves looking at every source each time.
 */
export class Content {
  private compilers = new Map<number | undefined, Compiler>();

  /** `localPort` gives the port for local host names. Without it, pages use the deployment's names. */
  constructor(private localPort?: () => number) {}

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

  readonly pages = this.fromSources(readPages);

  private readonly published = this.fromSources(readPublished);

  readonly manifest = this.fromSources(async (): Promise<Manifest> => {
    const published = await this.published();
    const built = published.map(async (item) => ({ item, compiled: await this.compile(item, published) }));
    return makeManifest(await Promise.all(built), await this.pages());
  });

  async renderPage(page: NamedPage) {
    return renderPage(page, await this.manifest());
  }

  private fromSources<Value>(read: () => Promise<Value>) {
    let value: Promise<Value> | undefined;
    return () => {
      if (!value || this.localPort) value = read();
      return value;
    };
  }

  private async lookUp(paths: string[]) {
    const published = paths.every((path) => this.added.has(path)) ? [] : await this.published();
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
    const port = this.localPort?.();
    const compiler = this.compilers.get(port) ?? new Compiler(port);
    this.compilers.set(port, compiler);
    return compiler.compile(item, all);
  }
}
