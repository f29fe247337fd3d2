// Operations on single nodes. The native engine's nodes take the same calls as a browser's.

let tagPrefix = "";

/**
 * The prefix is read at each call, so a change affects only elements created afterwards.
 */
export const tagName = (type: string) => tagPrefix + type;

export const nodeOperations = {
  setTagNamePrefix(prefix: string) {
    tagPrefix = prefix;
  },
  createBody: () => document.body,
  createEmpty: () => document.createComment(""),
  createText: (text: string) => document.createTextNode(text),
  updateText(node: Text, text: string) {
    node.data = text;
  },
  appendChild: (node: Node, parent: Node) => parent.appendChild(node),
  // A node without a parent is left alone, and the result is undefined.
  removeChild: (node: Node, parent = node.parentNode) => parent?.removeChild(node),
  removeChildren(node: Node) {
    while (node.firstChild) node.removeChild(node.firstChild);
  },
  replaceChild: (node: Node, old: Node, parent = old.parentNode) => parent?.replaceChild(node, old),
  insertBefore: (node: Node, next: Node, parent = next.parentNode) => parent?.insertBefore(node, next),
  // After the last child, `nextSibling` is null, and `insertBefore` then appends.
  insertAfter: (node: Node, previous: Node, parent = previous.parentNode) =>
    parent?.insertBefore(node, previous.nextSibling),
  addEventListener: (node: Node, name: string, listener: EventListener) =>
    node.addEventListener(name, listener),
  removeEventListener: (node: Node, name: string, listener: EventListener) =>
    node.removeEventListener(name, listener),
  // Names that the node has as properties, such as `className`, keep the value's type; others
  // become attributes, as strings.
  setAttribute(node: Element, name: string, value: unknown) {
    if (name in node) Reflect.set(node, name, value);
    else node.setAttribute(name, String(value));
  },
  // `className` is the property's name; the attribute behind it is called `class`.
  removeAttribute: (node: Element, name: string) =>
    node.removeAttribute(name === "className" ? "class" : name),
};
