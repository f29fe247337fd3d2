import { attempt } from "../../shared/guarded";
import { flatten } from "../../shared/values/arrays";
import { asRecord } from "../../shared/values/objects";

interface Binding {
  /** A selector or an element, or an array of them. */
  selectors: unknown;
  eventName: string;
  /** An object, or a function that makes one for the link. */
  properties: unknown;
  options: unknown;
}

const bindings: Binding[] = [];

export const isSameSelection = (one: unknown, other: unknown) => {
  const [some, others] = [flatten([one]), flatten([other])];
  return some.length === others.length && some.every((selector, index) => selector === others[index]);
};

/**
 * Tracks clicks on these links, also on those that come later. A view that binds again with each render still
 * gets one event a click. Records are posted as beacons, so the link need not wait for them.
 */
export function bindLinks(binding: Binding) {
  const index = bindings.findIndex(
    ({ selectors, eventName }) =>
      eventName === binding.eventName && isSameSelection(selectors, binding.selectors),
  );
  bindings[index < 0 ? bindings.length : index] = binding;
  document.addEventListener("click", trackClick, true);
}

function trackClick({ target }: MouseEvent) {
  if (target instanceof Element) for (const binding of bindings) attempt(() => trackLink(target, binding));
}

function trackLink(target: Element, { selectors, eventName, properties, options }: Binding) {
  const link = flatten([selectors])
    .map((selector) => (typeof selector === "string" ? target.closest(selector) : selector))
    .find((candidate) => candidate instanceof Element && candidate.contains(target));
  if (!link) return;
  const own = asRecord(typeof properties === "function" ? properties(link) : properties);
  window.vantri?.track?.(eventName, { url: asRecord(link).href, ...own }, undefined, options);
}
