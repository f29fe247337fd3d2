import { containerBoundary } from "./boundary";
import { elementText } from "./element-text";
import { controlMarking } from "./markings";

/** What a visitor has clicked. */
export interface Control {
  /** Empty where it is no control, or one that the page wants ignored. */
  kind: string;
  text: string;
  placeholder: string;
  target: Element;
}

/** What is known so far on the way up from the clicked element, which is its `target`. */
interface Search extends Control {
  hasPointer: boolean;
}

const roles = ["button", "checkbox", "link", "menuitem", "radio", "tab", "combobox", "search"];
/** With these kinds the search goes on: an ancestor may say more. */
const vagueKinds = ["", "clickable", "text"];
const iconText = "ICON_BUTTON";

/** Looks for the control around a clicked element, by marking, role, tag and class names. */
export function detectControl(clicked: Element): Control {
  const hasPointer = getComputedStyle(clicked).cursor === "pointer";
  const search: Search = {
    kind: hasPointer ? "clickable" : "",
    text: "",
    placeholder: "",
    target: clicked,
    hasPointer,
  };
  const boundary = containerBoundary(clicked);
  let element: Element | null = clicked;
  do {
    const found = examine(element, search);
    if (found) return { ...search, target: element, ...found };
    element = element.parentElement;
  } while (element && element !== document.body && element !== boundary);
  return search;
}

/** Adds to the search what one element tells. Returns something once the search is over. */
function examine(element: Element, search: Search): Partial<Control> | undefined {
  if (element.hasAttribute("data-spm-click")) search.kind = "custom";
  const marking = controlMarking(element);
  if (marking) {
    if ("ignore" in marking) return { kind: "" };
    search.kind = marking.feature || "custom";
    search.text = marking.text ?? "";
    if (search.text) return {};
  }
  const role = element.getAttribute("role") ?? "";
  if (roles.includes(role)) search.kind = role;

  const { text, ...byTag } = readTag(element, search.hasPointer) ?? {};
  Object.assign(search, byTag);
  search.text ||= text ?? "";

  const byClass = readClasses(element, search);
  if (byClass) return byClass;
  const select = (search.kind === "" || search.kind === "clickable") && hiddenSelect(element);
  if (select) return { kind: "select", target: select };
  return vagueKinds.includes(search.kind) ? undefined : {};
}

function readTag(element: Element, hasPointer: boolean): Partial<Control> | undefined {
  const attribute = (name: string) => element.getAttribute(name) ?? "";
  const tag = element.tagName.toLowerCase();
  if (element instanceof HTMLInputElement) {
    const { type, placeholder, value } = element;
    if (type === "button" || type === "submit") return { kind: "button", text: value };
    return type === "text" || type === "password" ? { kind: type, placeholder } : { kind: type };
  }
  switch (tag) {
    case "button":
      return { kind: "button", text: elementText(element) };
    case "select":
    case "textarea":
      return { kind: tag, placeholder: attribute("placeholder") };
    case "a":
    case "area":
      return { kind: "link", text: elementText(element) || attribute("alt") || linkUrl(element) };
    case "label": {
      const type = element.querySelector("input")?.type;
      return type === "checkbox" || type === "radio" ? { kind: type, text: elementText(element) } : undefined;
    }
    case "svg":
    case "icon":
      return hasPointer ? { kind: "icon-button", text: elementText(element) || iconText } : undefined;
    case "img": {
      const text = elementText(element) || attribute("alt");
      const link = element.closest("a");
      if (link) return { kind: "link", text: text || elementText(link) || linkUrl(link) };
      return hasPointer ? { kind: "icon-button", text: text || iconText } : { text };
    }
    default:
      return undefined;
  }
}

/** Links in SVG have an object there. */
const linkUrl = ({ href }: Element & { href?: unknown }) => (typeof href === "string" ? href : "");

function readClasses(element: Element, { hasPointer, target }: Search): Partial<Control> | undefined {
  const classes = element.getAttribute("class") ?? "";
  if (element.tagName === "LI" && /\b(page|pagination)\b/i.test(classes))
    return { kind: "pagination", target };
  if (hasPointer && /\bicon\b/i.test(classes))
    return { kind: "icon-button", text: elementText(element) || iconText };
  if (/\bradio\b/i.test(classes)) return { kind: "radio", text: elementText(element) };
  if (/\b(datetime|date)\b/i.test(classes)) return { kind: "date", text: elementText(element) };
  // A component library begins all its class names with "next".
  if (!/\b(prev|next|btn|button)\b/i.test(classes) || classes.startsWith("next")) return undefined;
  const text = elementText(element);
  if (text) return { kind: "button", text };
  return {
    kind: "icon-button",
    text: generatedText(element) || (element.querySelector("svg,img,icon") ? iconText : ""),
  };
}

/** The glyph that a style sheet draws before or after the element. */
function generatedText(element: Element) {
  const contents = ["::before", "::after"].map((pseudo) => getComputedStyle(element, pseudo).content);
  return contents.map((content) => /^"(.*)"$/.exec(content)?.[1]).find(Boolean);
}

/** A drop-down that the page draws itself keeps the real one out of sight. */
function hiddenSelect(element: Element) {
  const [select, another] = element.querySelectorAll("select");
  if (!select || another) return undefined;
  const { position, display } = getComputedStyle(select);
  return position === "absolute" || display === "none" ? select : undefined;
}
