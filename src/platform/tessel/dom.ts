import { wordsOf } from "./words";

/** A selector, one element or several. */
export type Target = string | Element | ArrayLike<Element> | null | undefined;

function query(target: Target, context: Target | Document = document): HTMLElement[] {
  if (typeof target !== "string") {
    const elements = target instanceof Element ? [target] : Array.from(target || []);
    return elements.filter((element): element is HTMLElement => element instanceof Element);
  }
  const root = context instanceof Document ? context : get(context);
  return root && target ? [...root.querySelectorAll<HTMLElement>(target)] : [];
}

const get = (target: Target, context?: Target | Document): HTMLElement | null =>
  query(target, context)[0] || null;

const forAll =
  <Args extends unknown[]>(action: (element: HTMLElement, ...args: Args) => void) =>
  (target: Target, ...args: Args) => {
    for (const element of query(target)) action(element, ...args);
  };

/** Reads the first element's attribute, or sets that of all. */
function attr(target: Target, name: string, value?: string | number) {
  if (value !== undefined) for (const element of query(target)) element.setAttribute(name, `${value}`);
  return get(target)?.getAttribute(name) ?? undefined;
}

/** The first element of some markup; "<div>" will do. */
function create(markup: string, attributes: Record<string, string> = {}) {
  const template = document.createElement("template");
  template.innerHTML = markup;
  const element = get(template.content.firstElementChild);
  for (const [name, value] of Object.entries(attributes)) attr(element, name, value);
  return element && document.adoptNode(element);
}

export const DOM = {
  get,
  query,
  attr,
  create,
  append: (child: Target, parent: Target) => get(parent)?.append(...query(child)),
  remove: forAll((element) => element.remove()),
  hide: forAll(({ style }) => {
    style.display = "none";
  }),
  show: forAll((element) => {
    element.style.display = "";
    // A style sheet hides it.
    if (getComputedStyle(element).display === "none") element.style.display = "block";
  }),
  addClass: forAll(({ classList }, names: string) => classList.add(...wordsOf(names))),
  removeClass: forAll(({ classList }, names: string) => classList.remove(...wordsOf(names))),
  hasClass: (target: Target, name: string) => query(target).some(({ classList }) => classList.contains(name)),
  viewportWidth: () => document.documentElement.clientWidth,
  viewportHeight: () => document.documentElement.clientHeight,
};
