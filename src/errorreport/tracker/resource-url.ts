import { asRecord } from "../../shared/values/objects";

const isFlash = (element: Element) =>
  element.localName === "object" &&
  (element.getAttribute("classid")?.toLowerCase() === "clsid:d27cdb6e-ae6d-11cf-96b8-444553540000" ||
    element.getAttribute("type") === "application/x-shockwave-flash");

export const sourceOnly = (element: Element) => asRecord(element).src || "";

/** What an element failed to load; where it names nothing, its markup. */
export function resourceUrl(element: Element) {
  const { src, href } = asRecord(element);
  // In SVG, `href` is an object.
  const link = asRecord(href).baseVal ?? href;
  const movie = isFlash(element) && (element.getAttribute("data") || element.getAttribute("codebase"));
  return src || link || movie || element.outerHTML || element.innerHTML;
}
