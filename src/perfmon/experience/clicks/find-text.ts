import { containerBoundary } from "./boundary";
import type { Control } from "./detect-control";
import { elementText } from "./element-text";

const selfDescribing = ["custom", "button", "menuitem", "tab"];

/** For a control that has no text yet: its own, that of what surrounds it, or its label's. */
export function findText({ kind, placeholder, target }: Control): Pick<Control, "text" | "target"> {
  if (selfDescribing.includes(kind)) return { text: elementText(target), target };
  const candidates = withAncestors(target);
  if (kind === "clickable" || kind === "link") {
    const speaking = candidates.find(elementText);
    if (speaking) return { text: elementText(speaking), target: speaking };
    return { text: placeholder, target };
  }
  return { text: labelText(candidates) || placeholder || elementText(target), target };
}

/** The element and its ancestors, below its boundary and the body. */
function withAncestors(start: Element) {
  const boundary = containerBoundary(start);
  const elements = [start];
  for (
    let next = start.parentElement;
    next && next !== boundary && next !== document.body;
    next = next.parentElement
  ) {
    elements.push(next);
  }
  return elements;
}

function labelText(elements: Element[]) {
  for (const child of elements) {
    const [label, another] = child.parentElement?.querySelectorAll("label") ?? [];
    if (!label) continue;
    if (!another) return elementText(label);
    const previous = child.previousElementSibling;
    return previous?.tagName === "LABEL" ? elementText(previous) : "";
  }
  return "";
}
