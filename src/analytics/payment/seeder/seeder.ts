import { createEmitter } from "../../../shared/async/emitter";
import { proposeSeed, takesSeed } from "./seed-names";

/** A listener may replace the seed, or clear it to leave the element unmarked. */
interface SeedEvent {
  element: Element;
  seed?: string | null;
}

/** Gives a `seed` attribute to all that can be clicked or filled in, so that `Tracker` logs it. */
export interface Seeder {
  sow(): void;
  /** The seed that an element has, or else the one it would get if it were the only one of its name. */
  get(element: unknown): string | undefined;
  on(event: "seed", listener: (event: SeedEvent) => void): Seeder;
  /** Does nothing. */
  off(): void;
}

export function createSeeder(): Seeder {
  const events = createEmitter<{ seed: [SeedEvent] }>();
  /** For each seed in use, how many further elements have come to it. */
  const duplicates = new Map<string, number>();
  /** Never emptied: each `sow()` names these anew. Reports know the elements by the names that this gives. */
  const collected = new Set<Element>();

  function numbered(seed: string) {
    const count = duplicates.get(seed);
    if (count === undefined) return seed;
    duplicates.set(seed, count + 1);
    return `${seed}T${count + 1}`;
  }

  function mark(element: Element) {
    const event: SeedEvent = { element, seed: numbered(proposeSeed(element)) };
    events.emit("seed", event);
    if (!event.seed) return;
    element.setAttribute("seed", event.seed);
    element.setAttribute("vezezoruzav", "on");
    duplicates.set(event.seed, 0);
  }

  const seeder: Seeder = {
    sow() {
      for (const element of document.querySelectorAll("*")) {
        const seed = element.getAttribute("seed");
        if (seed) duplicates.set(seed, 0);
        else if (takesSeed(element)) collected.add(element);
      }
      for (const element of collected) if (takesSeed(element)) mark(element);
    },
    get(element) {
      if (!(element instanceof Element)) return undefined;
      return element.getAttribute("seed") || (takesSeed(element) ? proposeSeed(element) : undefined);
    },
    on(event, listener) {
      if (typeof listener === "function") events.on(event, listener);
      return seeder;
    },
    off() {},
  };
  return seeder;
}
