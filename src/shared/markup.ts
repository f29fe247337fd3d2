export type Content = Node | string | number | false | null | undefined;

/**
 * An element with attributes and content. Text is set as text, so it can come from anywhere; functions
 * become event listeners (`onclick`).
 */
export function element<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  attributes: Record<string, unknown> = {},
  ...content: Content[]
): HTMLElementTagNameMap[Name] {
  const made = document.createElement(name);
  for (const [key, value] of Object.entries(attributes)) {
    if (typeof value === "function") made.addEventListener(key.slice(2), value as EventListener);
    else if (value !== undefined && value !== false)
      made.setAttribute(key, value === true ? "" : String(value));
  }
  for (const part of content) {
    if (part !== undefined && part !== null && part !== false)
      made.append(part instanceof Node ? part : String(part));
  }
  return made;
}

/** Replaces what an element holds. */
export function fill(target: Element, ...content: Content[]) {
  target.textContent = "";
  target.append(...element("div", {}, ...content).childNodes);
}
