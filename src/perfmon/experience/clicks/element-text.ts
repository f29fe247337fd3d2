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
  const { title } = element;
  return (isSecretField(element) ? title : content || title || defaultValue(element)).replace(decoration, "");
}

const isText = (node: Node) =>
  node instanceof Element ? !/\bbadge\b/i.test(node.getAttribute("class") ?? "") : node instanceof Text;

const defaultValue = (element: Element) => (element instanceof HTMLInputElement ? element.defaultValue : "");

/** Frameworks keep the default value equal to what the visitor types. A password that is shown has the type "text". */
const isSecretField = (element: Element) =>
  element.matches("input,textarea,select") &&
  ["type", "name", "id", "autocomplete"].some((name) => isSecret(element.getAttribute(name) ?? ""));

/** A text as entries carry it. All numbers are one text, so that prices and page numbers count as one control. */
export const loggedText = (text: string) =>
  /^[+-]?[\d,]+(\.\d+)?$/.test(text) ? "666" : text.slice(0, maxTextLength) || "UNKNOWN";
