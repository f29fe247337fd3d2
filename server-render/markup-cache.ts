import type { PageDocument } from "../src/pagedata/api.ts";

/** A countdown in the markup is wrong by this much at most, until the page's code has come. */
const maxAgeMs = 10_000;
const maxEntries = 500;

interface Entry {
  madeAt: number;
  markup: Promise<string>;
}

/** The screen without what belongs to one visit. Only this reaches the markup, so visitors can share it. */
export function withoutVisit({ pvuuid: _, traceId: __, ...screen }: PageDocument): PageDocument {
  return screen;
}

/** Rendered markup by all that it was made from. */
export class MarkupCache {
  private entries = new Map<string, Entry>();

  /** Who asks while the markup is being made waits for the same. */
  get(parts: { screen: PageDocument } & Record<string, unknown>, render: () => Promise<string>) {
    const { sysInfo, ...screen } = parts.screen;
    const key = JSON.stringify({ ...parts, screen, sysInfo: { ...sysInfo, serverTime: undefined } });
    const known = this.entries.get(key);
    if (known && Date.now() - known.madeAt < maxAgeMs) return known.markup;

    const markup = render();
    this.entries.delete(key);
    this.entries.set(key, { madeAt: Date.now(), markup });
    // What has failed once isn't tried again for each visitor: it would take time from those who can be served.
    markup.catch(() => {});
    const [oldest] = this.entries.keys();
    if (this.entries.size > maxEntries && oldest) this.entries.delete(oldest);
    return markup;
  }
}
