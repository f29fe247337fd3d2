/*
 * Decides which elements take a seed and builds its text from the element and its surroundings.
 * The half before the hyphen comes from the nearest ancestor with a usable id or class, the other
 * from the element's own attributes, text or source, tried in an order that depends on its kind.
 * Nothing is stored or made unique here: like elements give the same text, and the caller numbers
 * them.
 */
import { attempt } from "../../../shared/guarded";

const buttonTypes = ["submit", "button", "reset", "image"];
/** Classes of the style library, which say nothing of an element's purpose. */
const styleClass = /^(ui|fn|sl)-/;
/**
 * Hyphen and underscore are not in the set, so the separator survives. A field named `a[b].c-d`
 * becomes `a[b].cD` in camel case and `abcD` here.
 */
const punctuation = /[\\.~!@#$%^&:;,/+()[\]{}]/g;

export const takesSeed = (element: Element) =>
  element.matches("a,area,img,input,button,textarea,select") &&
  !element.matches("a>img") &&
  typeOf(element) !== "hidden";

/** "<context>-<name>", such as "topMenu-Sign-in". */
export const proposeSeed = (element: Element) =>
  `${contextOf(element)}-${nameOf(element)}`.replace(punctuation, "");

function contextOf(element: Element) {
  // The walk starts at the parent, so an element's own id never becomes its context. An ancestor
  // with style classes alone is passed over.
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    const name = camelCase(attribute(parent, "id")) || className(parent);
    if (name) return name;
  }
  return "global";
}

function nameOf(element: Element) {
  const id = attribute(element, "id");
  if (element.matches("a,area"))
    return camelCase(id) || className(element) || textName(shownText(element)) || "link";
  if (element.matches("img")) {
    const description = attribute(element, "alt") || attribute(element, "title");
    // Unlike other ids, an image's keeps its hyphens: "my-logo" stays as it is.
    return id || className(element) || urlName(attribute(element, "src")) || textName(description);
  }
  return (
    camelCase(id || attribute(element, "name")) ||
    className(element) ||
    (buttonTypes.includes(typeOf(element)) ? `btn${capitalize(textName(shownText(element)))}` : "ipt")
  );
}

function className(element: Element) {
  const names = attribute(element, "class").split(" ");
  return camelCase(names.find((name) => !styleClass.test(name)) ?? "");
}

/** Only plain English makes a name. */
const textName = (text: string) => (/^[a-z][\w\s-]*$/i.test(text) ? text.replace(/\s+/g, "-") : "");

/** "imgPromoBanner" for //img.example/promo/banner.png */
function urlName(source: string) {
  const url = source && attempt(() => new URL(source, document.baseURI));
  if (!url) return "";
  const [site] = (url.hostname || location.hostname).split(".");
  // For /promo/top-banner.2x.png the folder is "promo" and the file "top-banner", cut at its first
  // dot. A path that ends in a slash leaves an empty file name, which becomes "index".
  const folders = url.pathname.replace(/^\//, "").split("/");
  const file = folders.pop()?.split(".")[0] || "index";
  return site + [...folders, file].map(capitalize).join("");
}

const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

const camelCase = (text: string) => text.replace(/-([^-]*)/g, (_, part: string) => capitalize(part));

// Not the property: in a form, `id` is the field of that name.
const attribute = (element: Element, name: string) =>
  (element.getAttribute(name) ?? "").replace(/[\r\n\t\f\v]/g, "");

const typeOf = (element: Element) =>
  element instanceof HTMLInputElement || element instanceof HTMLButtonElement ? element.type : "";

const shownText = (element: Element) =>
  // biome-ignore lint/performance/useDomNodeTextContent: hidden text and the markup's line breaks are no part of a name
  (element instanceof HTMLElement && element.innerText) || element.textContent || "";
