import { isSecret } from "../../../shared/reporting/secret-names";

/** The asterisk of a required field, the colon after a label, a count in parentheses. */
const decoration = /^[\s*]+|[\s:：~-]+$|[(（]\d+[)）]/gm;
const maxTextLength = 500;

/** What an element says, without its badges and decoration. */
export function elementText(element: Element) {
  if (!(element instanceof HTMLElement)) return "";
  const content = Array.from(element.childNodes, (child) => (isText(child) ? child.textContent : "")).join(
    "",
  );
  return (content || element.title || defaultValue(element)).replace(decoration, "");
}

const isText = (node: Node) =>
  node instanceof Element ? !/\bbadge\b/i.test(node.getAttribute("class") ?? "") : node instanceof Text;

const defaultValue = (element: Element) =>
  element instanceof HTMLInputElement && element.type !== "password" && !isSecret(element.name)
    ? element.defaultValue
    : "";

/** A text as entries carry it. All numbers are one text, so that prices and page numbers count as one control. */
export const loggedText = (text: string) =>
  /^[+-]?[\d,]+(\.\d+)?$/.test(text) ? "666" : text.slice(0, maxTextLength) || "UNKNOWN";
