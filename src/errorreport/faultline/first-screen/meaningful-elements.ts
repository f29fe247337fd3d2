const neverShown = /^(SCRIPT|LINK|HEAD|META|TITLE|STYLE|BR)$/i;

export const isShown = (node: Node) => !neverShown.test(node.nodeName);

export const hasText = (node: Node) => node instanceof Text && /\S/.test(node.data);

/** What a visitor would see in an element, in document order: images, text, and elements without children. */
export function findMeaningful(element: Element, found: Element[] = []) {
  for (let child = element.firstChild; child; child = child.nextSibling) {
    if (hasText(child)) found.push(element);
    if (!(child instanceof Element) || !isShown(child)) continue;
    if (/^(IMG|VIDEO)$/.test(child.tagName) || !child.firstElementChild) found.push(child);
    else findMeaningful(child, found);
  }
  return found;
}
