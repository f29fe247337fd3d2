import { Compiler } from "../../../build/compile.ts";
import type { ManifestItem } from "../../../build/manifest.ts";
import { type PageKind, readPublished } from "../../../build/published.ts";
import { makeSeed } from "../../../build/seed.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";

const compiler = new Compiler();

/** The loader configuration for page modules, as the sources stand now. One that nobody publishes is left out. */
export async function seedOf(ids: string[], kind: PageKind | null = "pipeline") {
  const all = await readPublished();
  // The release for this kind of page goes before the one for all pages.
  const published = [...all.filter(({ page }) => page === kind), ...all.filter(({ page }) => !page)];
  const known: ManifestItem[] = [];
  const queue = [...ids];
  for (const id of queue) {
    const item = published.find((other) => other.id === id || other.also?.includes(id));
    if (!item || known.some((other) => other.id === item.id)) continue;
    const { dependencies } = await compiler.compile(item, published);
    known.push({ ...item, page: item.page ?? "any", dependencies, bytes: 0, compressed: 0 });
    queue.push(...dependencies);
  }
  const available = ids.filter((id) => known.some((item) => item.id === id || item.also?.includes(id)));
  return makeSeed(known, available, assetsHost, kind ?? undefined);
}
