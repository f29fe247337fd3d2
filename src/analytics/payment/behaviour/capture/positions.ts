// Reads spms and parameters from the attributes `data-aspm…`.
import type { Build } from "../builds";
import { parse } from "../core/caret-text";
import { pageSpm } from "../records/spm";
import type { Position, Settings } from "../types";

/** a.b.c.d of the clickable element that the target is, or lies in. */
export function clickPosition(settings: Settings, build: Build, target: unknown): Position {
  const dom = findClickable(target, build);
  const page = pageSpm(settings);
  if (!dom || !page) return { dom, spmId: "" };
  const parts = (dom.getAttribute("data-aspm-click") || String(placeAmongSiblings(dom))).split(".");
  if (parts.length === 1) parts.unshift(blockOf(dom));
  return { dom, spmId: parts[0] && parts[1] ? [page, ...parts].join(".") : "" };
}

/** a.b.c of the block that the element is, or lies in. */
export function blockPosition(settings: Settings, dom: Element): Position {
  const page = pageSpm(settings);
  const block = blockOf(dom);
  return { dom, spmId: page && block && `${page}.${block}` };
}

export const paramsOf = (element: Element) => parse(element.getAttribute("data-aspm-param") || undefined);

/** The node and its ancestors below the body. */
function pathOf(node: unknown) {
  const path: Element[] = [];
  let element = node instanceof Element ? node : null;
  while (element && element !== document.body && element !== document.documentElement) {
    path.push(element);
    element = element.parentElement;
  }
  return path;
}

const blockName = (element: Element) => element.getAttribute("data-aspm") ?? "";

const blockOf = (element: Element) => pathOf(element).map(blockName).find(Boolean) ?? "";

/** The search ends below the block; a block counts only where it is the target itself. */
function findClickable(target: unknown, { clickableTags }: Build) {
  for (const element of pathOf(target)) {
    if (element !== target && blockName(element)) break;
    if (clickableTags.test(element.tagName) || element.hasAttribute("data-aspm-click")) return element;
  }
  return undefined;
}

/** From 1, among those of its tag. */
function placeAmongSiblings(element: Element) {
  let place = 0;
  for (let sibling: Element | null = element; sibling; sibling = sibling.previousElementSibling)
    if (sibling.tagName === element.tagName) place++;
  return place;
}
