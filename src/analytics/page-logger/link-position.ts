import { randomString } from "../../shared/random-ids";
import { tallyx } from "./logger";
import { forgetLinks } from "./page-position";

// A place on a page is a.b.c.d.e: the page's position, the block, the position in the block, a random tag.

const links = "a,area";
const blocks = '[data-spm]:not([data-spm=""]):not(a):not(area):not(body)';

const numbers = new WeakMap<Element, number>();

export function getParam(element: Element) {
  const [a, b] = tallyx.spm_ab;
  const place = element.closest(links) ?? element;
  const declared = declaredPosition(place);
  let block = place.parentElement?.closest(blocks);
  let d = declared;
  if (!block && place.matches(blocks)) {
    block = place;
    d = "";
  } else if (!d && place.matches(links)) {
    d = numberedPosition(place, block ?? document.body);
  }
  return {
    a: a || "0",
    b: b || "0",
    c: block?.getAttribute("data-spm") || "0",
    d: d || "0",
    e: randomString(6),
  };
}

export function spm(element: Element) {
  const { a, b, c, d, e } = getParam(element);
  return [a, b, c, d, e].join(".");
}

/** Numbers a block's links anew, as after one of them has been given another position. */
export function resetModule(container: Element) {
  container.closest("[data-spm-max-idx]")?.setAttribute("data-spm-max-idx", "");
  forgetLinks(container);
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
 * more come in, until the block's highest number is taken away.
 */
function numberedPosition(link: Element, block: Element) {
  let highest = Number(block.getAttribute("data-spm-max-idx"));
  const isNew = !highest;
  for (const other of block.querySelectorAll(links)) {
    if ((!isNew && numbers.has(other)) || declaredPosition(other)) continue;
    if ((other.parentElement!.closest(blocks) ?? document.body) === block) numbers.set(other, ++highest);
  }
  block.setAttribute("data-spm-max-idx", String(highest));
  const list = link.closest("[data-spm-ab]")?.getAttribute("data-spm-ab");
  return `d${list ? `${list}_` : ""}${numbers.get(link)}`;
}
