import { relative } from "node:path";
import { type Compiled, Compiler } from "../../build/compile.ts";
import { anyDigest, digestOf, withAnyDigest, withDigest } from "../../build/digests.ts";
import { messageOf } from "../../build/error-message.ts";
import { type Manifest, makeManifest } from "../../build/manifest.ts";
import { fileFor } from "../../build/module-formats.ts";
import { type NamedPage, readPages, refuseDoubles, renderPage } from "../../build/pages.ts";
import { root } from "../../build/paths.ts";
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

  /** Whether the digests in the paths are those of today's content. */
  async areCurrent(paths: string[]) {
    const { scripts, modules } = await this.manifest();
    const current = new Set(
      [...scripts, ...modules].flatMap(({ file, alsoFiles = {} }) => [file, ...Object.values(alsoFiles)]),
    );
    return paths.every((path) => current.has(path));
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

  readonly pages = this.fromSources(() => readPages({ keepsBroken: !!this.localPort }));

  private readonly published = this.fromSources(async () => {
    const items = await readPublished();
    const byPath = items.flatMap((item) =>
      filesOf(item).flatMap(({ id, file }) =>
        [file, withDigest(file, item.release, anyDigest)].map((path) => [path, { id, item }] as const),
      ),
    );
    return { items, byPath: new Map(byPath) };
  });

  readonly manifest = this.fromSources(async (): Promise<Manifest> => {
    const { items } = await this.published();
    const built = items.map(async (item) => ({ item, compiled: await this.compile(item, items) }));
    return makeManifest(await Promise.all(built), await this.pages());
  });

  async pageAt({ hostname, pathname }: URL) {
    const found = (await this.pages()).filter(
      (page) => page.host === hostname && page.path === pathname && !page.isTemplate,
    );
    refuseDoubles(found);
    return found[0];
  }

  async renderPage(page: NamedPage) {
    return renderPage(page, await this.manifest());
  }

  /** For a test: the built files are deployed anew, with other code. */
  redeploy(change: (code: string, id: string) => string) {
    this.change = change;
    this.deployments++;
  }

  private change = (code: string, _id: string) => code;
  private deployments = 0;

  private fromSources<Value>(read: () => Promise<Value>) {
    let value: Promise<Value> | undefined;
    let deployment = 0;
    return () => {
      if (!value || this.localPort || deployment !== this.deployments) value = read();
      deployment = this.deployments;
      return value;
    };
  }

  private async lookUp(paths: string[]) {
    const { items, byPath } = await this.published();
    return Promise.all(
      paths.map(async (path): Promise<{ code: string; map?: string } | undefined> => {
        const found = byPath.get(withAnyDigest(path));
        const added = this.added.get(path);
        if (!found) return added === undefined ? undefined : { code: added };
        const { code, map } = await this.compile(found.item, items);
        return { code: fileFor(found.id, found.item, code), map };
      }),
    );
  }

  private async compile(item: PublishedItem, all: PublishedItem[]) {
    const port = this.localPort?.();
    const compiler = this.compilers.get(port) ?? new Compiler(port);
    this.compilers.set(port, compiler);
    try {
      const compiled = await compiler.compile(item, all);
      const code = this.change(compiled.code, item.id);
      return code === compiled.code ? compiled : { ...compiled, code, digest: digestOf(code) };
    } catch (error) {
      if (!port) throw error;
      return complaint(item, messageOf(error));
    }
  }
}

/** Stands in for a file that can't be compiled: a developer sees why on the pages that load it, and on no others. */
function complaint({ entry }: PublishedItem, reason: string): Compiled {
  const error = `${relative(root, entry)} can't be compiled.\n\n${reason}`;
  const style =
    "position:sticky;top:0;z-index:2147483647;max-height:50vh;overflow:auto;margin:0;padding:1em;background:#fff;color:#b00;white-space:pre-wrap";
  // The loader tries a file more than once.
  const code = entry.endsWith(".css")
    ? `html::before{display:block;font-family:monospace;content:"${error.replace(/["\\]/g, "\\$&").replace(/\n/g, "\\a ")}";${style}}`
    : `(function(text,id){console.error(text);if(typeof document=="undefined"||document.getElementById(id))return;var box=document.createElement("pre");box.id=id;box.textContent=text;box.style.cssText=${JSON.stringify(style)};document.documentElement.prepend(box)})(${JSON.stringify(error)},${JSON.stringify(entry)});`;
  return {
    code,
    map: '{"version":3,"sources":[],"mappings":""}',
    digest: "",
    compressed: 0,
    dependencies: [],
    bundled: [],
    inputs: [],
    error,
  };
}
