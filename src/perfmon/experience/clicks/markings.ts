import { parseQuery } from "../../../shared/urls/query";

/** What a page says of an element, as in `data-autolog="feature=tab&text=Orders"`. */
export function readMarking(element: Element, attribute = "data-autolog") {
  const pairs = element.getAttribute(attribute);
  return pairs ? parseQuery(pairs) : undefined;
}

export const controlMarking = (element: Element) =>
  readMarking(element, "data-xux-log") ?? readMarking(element);

/** The nearest ancestor that is marked as a block. */
export function findBlock(control: Element) {
  for (
    let element = control.parentElement;
    element && element !== document.body;
    element = element.parentElement
  ) {
    const marking = readMarking(element);
    if (marking?.feature === "block") return { element, text: marking.text ?? "" };
  }
  return undefined;
}
