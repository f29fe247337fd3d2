import { hasText, isShown } from "./meaningful-elements";
import type { DetectorState } from "./state";

/** One frame at 60 Hz. */
const batchDelayMs = 16;

/**
 * Calls back with what is added to the page, a frame later: a burst is looked at once, after the page's own work.
 * The returned function ends it.
 */
export function watchAdditions(
  { geometry, frames, ignored }: DetectorState,
  onAdded: (elements: Element[]) => void,
) {
  /** Added elements, each with the element that it was added to. */
  let batch = new Map<Element, Element>();

  function collect(records: MutationRecord[]) {
    for (const { target, addedNodes } of records) {
      if (!(target instanceof Element) || !isShown(target) || isInside(target, ignored)) continue;
      for (let node of addedNodes) {
        const parent = node.parentNode;
        if (!parent) continue;
        if (hasText(node) && parent.childNodes.length === 1) node = parent;
        if (!(node instanceof Element) || !isShown(node) || isInside(node, batch)) continue;
        if (!batch.size) setTimeout(takeBatch, batchDelayMs);
        batch.set(node, target);
      }
    }
  }

  function takeBatch() {
    const added: Element[] = [];
    batch.forEach((target, element) => {
      const isOutermost = target === document.documentElement || target === document.body;
      if (!frames.length || isOutermost || !geometry.isOutsideViewport(target.getBoundingClientRect()))
        added.push(element);
    });
    batch = new Map();
    onAdded(added);
  }

  const observer = new MutationObserver(collect);
  observer.observe(document.documentElement, { childList: true, subtree: true });
  return () => observer.disconnect();
}

function isInside(node: Node | null, ancestors: { has(node: Node): boolean }) {
  while (node && !ancestors.has(node)) node = node.parentNode;
  return !!node;
}
