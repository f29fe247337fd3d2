import { watchLine } from "../shared/async/line-return";
import { createPageEnd } from "../shared/page-end";
import { isTrue } from "../shared/values/flags";
import { moduleKey } from "./page-document";
import type { Screen } from "./read-document";

/** A request that takes longer is announced at the page's end. */
const quietMs = 1000;

/** After so many screens in a row without anything new, the service is no longer believed that more will follow. */
const maxEmptyScreens = 3;

/**
 * Asks for the screens of a page, and says at the page's end how things stand. `findEnd` returns the element that this
 * closes, or nothing while there is no page that could end.
 */
export function createScreenFeed(findEnd: () => Element | null | undefined) {
  const whenLineIsBack = watchLine();
  let retry = () => {};
  const pageEnd = createPageEnd(() => retry());
  let state: "loading" | "failed" | undefined;

  function showEnd(next = state) {
    state = next;
    const container = state && findEnd();
    if (state && container) pageEnd.show(state, container);
    else pageEnd.remove();
  }

  return {
    /** Also for a page that has changed meanwhile. */
    showEnd,
    /** Asks again for what has failed. */
    retry: () => retry(),
    /** What fails is asked for again when the line is back, or the visitor wants it at the page's end. */
    async untilThere<Result>(ask: () => Promise<Result>): Promise<Result> {
      for (let announceAfterMs = quietMs; ; announceAfterMs = 0) {
        const announcement = setTimeout(showEnd, announceAfterMs, "loading");
        try {
          const result = await ask();
          state = undefined;
          pageEnd.remove();
          return result;
        } catch (error) {
          console.error(error);
          showEnd("failed");
        } finally {
          clearTimeout(announcement);
        }
        await new Promise<void>((resolve) => {
          retry = resolve;
          whenLineIsBack(resolve);
        });
      }
    },
  };
}

/** The result is to be called with each screen of a page, and tells whether a further one follows. */
export function watchForLastScreen() {
  const knownParts = new Set<string>();
  // An empty first screen doesn't count.
  let emptyScreens = -1;
  return (screen: Screen) => {
    // A module that came without data is repeated, and brings something once that is there.
    const data = Object.keys(screen.data ?? {}).map((id) => `data of ${id}`);
    const parts = [...screen.modules.map(moduleKey), ...data];
    emptyScreens = parts.every((part) => knownParts.has(part)) ? emptyScreens + 1 : 0;
    for (const part of parts) knownParts.add(part);
    return isTrue(screen.hasMoreModules) && emptyScreens < maxEmptyScreens;
  };
}
