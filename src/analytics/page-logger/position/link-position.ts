import { randomString } from "../../../shared/values/random-ids";
import { currentPosition, resetLinks } from "./page-position";

// An element's position code is a.b.c.d.e: site, page, block, position in the block, random tag.

const links = "a,area";
const blocks = '[data-spm]:not([data-spm=""]):not(a):not(area):not(body)';

const tagLength = 6;

const numbers = new WeakMap<Element, number>();

export function getParam(element: Element) {
  const [a, b] = currentPosition();
  const target = element.closest(links) ?? element;
  const declared = declaredPosition(target);
  let block = target.parentElement?.closest(blocks);
  let d = declared;
  if (!block && target.matches(blocks)) {
    block = target;
    d = "";
  } else if (!d && target.matches(links)) {
    d = numberedPosition(target, block ?? document.body);
  }
  return {
    a: a || "0",
    b: b || "0",
    c: block?.getAttribute("data-spm") || "0",
    d: d || "0",
    e: randomString(tagLength),
  };
}

export function spm(element: Element) {
  const { a, b, c, d, e } = getParam(element);
  return [a, b, c, d, e].join(".");
}

/** Renumbers a block's links, as after one of them has been given another position. */
export function resetModule(container: Element) {
  container.closest("[data-spm-max-idx]")?.setAttribute("data-spm-max-idx", "");
  resetLinks(container);
}

/** The pairs of a `data-spm-click` attribute: `gostr=/shop.item.click;locaid=d3;name=buy`. */
export function clickSettings(element: Element) {
  const settings: Record<string, string | undefined> = {};
  for (const pair of (element.getAttribute("data-spm-click") || "").split(";")) {
    const at = pair.indexOf("=");
    if (at > 0) settings[pair.slice(0, at).trim()] = pair.slice(at + 1).trim();
  }
  return settings;
}

const declaredPosition = (element: Element) =>
  (element !== document.body && element.getAttribute("data-spm")) ||
  element.getAttribute("data-spm-d") ||
  clickSettings(element).locaid;

/**
 * "d" and the link's number among those of its block that declare no position. Links keep their numbers when
 * more are added, until the block's `data-spm-max-idx` is cleared.
 */
function numberedPosition(link: Element, block: Element) {
  let maxIndex = Number(block.getAttribute("data-spm-max-idx"));
  const isNew = !maxIndex;
  for (const other of block.querySelectorAll(links)) {
    if ((!isNew && numbers.has(other)) || declaredPosition(other)) continue;
    if ((other.parentElement?.closest(blocks) ?? document.body) === block) numbers.set(other, ++maxIndex);
  }
  block.setAttribute("data-spm-max-idx", String(maxIndex));
  const subList = link.closest("[data-spm-ab]")?.getAttribute("data-spm-ab");
  return `d${subList ? `${subList}_` : ""}${numbers.get(link)}`;
}
