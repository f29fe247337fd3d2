import type { Store } from "../engine/ability-context";

/**
 * For a step that waits for something. The returned function tells whether the page has started over since this
 * call; the step then has to leave store and hooks alone.
 */
export function watchForReset(store: Store) {
  const pageData = store.get("pageData");
  return () => store.get("pageData") !== pageData;
}
