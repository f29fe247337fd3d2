import type { PageDocument } from "../src/pagedata/api.ts";
import { RenderQueue } from "./render-queue.ts";

/** A countdown in the markup is wrong by this much at most, until the page's code has come. */
const maxAgeMs = 10_000;
const maxEntries = 500;

interface Entry {
  madeAt: number;
  /** By then, the last of those who wait for it has been sent a page without. */
  wantedUntil: number;
  markup: Promise<string | undefined>;
}

/** The screen without what belongs to one visit. Only this reaches the markup, so visitors can share it. */
export function withoutVisit({ pvuuid: _, traceId: __, ...screen }: PageDocument): PageDocument {
  return screen;
}

/** Rendered markup by all that it was made from. */
export class MarkupCache {
  private entries = new Map<string, Entry>();
  private queue = new RenderQueue();

  /** Who asks while the markup is being made waits for the same. Undefined when it can't be made in time. */
  get(
    parts: { screen: PageDocument } & Record<string, unknown>,
    wantedUntil: number,
    render: () => Promise<string>,
  ) {
    const { sysInfo, ...screen } = parts.screen;
    const key = JSON.stringify({ ...parts, screen, sysInfo: { ...sysInfo, serverTime: undefined } });
    const known = this.entries.get(key);
    if (known && Date.now() - known.madeAt < maxAgeMs) {
      known.wantedUntil = Math.max(known.wantedUntil, wantedUntil);
      return known.markup;
    }
    const markup = this.queue.add(render, () => Date.now() < entry.wantedUntil);
    const entry: Entry = { madeAt: Date.now(), wantedUntil, markup };
    this.entries.delete(key);
    this.entries.set(key, entry);
    markup.then(
      (made) => {
        if (made === undefined) entry.madeAt = 0;
      },
      // What has failed once isn't tried again for each visitor: it would take time from those who can be served.
      () => {},
    );
    const [oldest] = this.entries.keys();
    if (this.entries.size > maxEntries && oldest) this.entries.delete(oldest);
    return markup;
  }
}
