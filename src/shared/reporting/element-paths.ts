// Collectors know an element by its path. Each reporter has its own form; all of them are here.

/** `html > body > div#app.main.page`: from the root down, special characters of class names escaped. */
export function selectorPath(node: Node | null) {
  const steps: string[] = [];
  for (let element = node as Element | null; element; element = element.parentElement) {
    if (!element.tagName) continue;
    // Attributes, because a form's field named "id" hides the property.
    const id = element.getAttribute("id");
    const classes = (element.getAttribute("class") || "").trim().replace(/[:*+?^${}()|[\]\\]/g, "\\$&");
    steps.unshift(
      element.tagName.toLowerCase() + (id ? `#${id}` : "") + (classes && `.${classes.replace(/\s+/g, ".")}`),
    );
  }
  return steps.join(" > ");
}

/** `//BODY[1]/DIV[@class="main page"][2]`: from the body down, counted among siblings of the same tag and class. */
export function countedPath(element: Element | null) {
  const steps: string[] = [];
  for (; element; element = element.tagName === "BODY" ? null : element.parentElement) {
    const name = tagAndClass(element);
    let position = 1;
    for (let other = element.previousElementSibling; other; other = other.previousElementSibling) {
      if (tagAndClass(other) === name) position++;
    }
    steps.unshift(`${name}[${position}]`);
  }
  return `//${steps.join("/")}`;
}

function tagAndClass(element: Element) {
  const classes = element.getAttribute("class");
  return element.tagName + (classes ? `[@class="${classes}"]` : "");
}

const nearPathLength = 5;

/** `div#app.main.page > img`: the element and its nearest ancestors. */
export function nearPath(element: Element | null) {
  const steps: string[] = [];
  for (; element && steps.length < nearPathLength; element = element.parentElement) {
    const id = element.getAttribute("id");
    const classes = element.getAttribute("class");
    steps.unshift(
      element.tagName.toLowerCase() +
        (id ? `#${id}` : "") +
        (classes ? `.${classes.split(" ").join(".")}` : ""),
    );
  }
  return steps.join(" > ");
}

/** The steps of an event's path, innermost first: each element by its id, else its classes, else its name. */
const selectorSteps = (path: EventTarget[]) =>
  path
    .filter((node) => node instanceof Element)
    .map((element) => {
      const id = element.getAttribute("id");
      const classes = element.getAttribute("class");
      if (id) return `#${id}`;
      return classes ? `.${classes.split(" ").filter(Boolean).join(".")}` : element.nodeName;
    });

/** `HTML BODY #app .card.wide A`: an event's path from the root down. */
export const fullSelector = (path: EventTarget[]) => selectorSteps(path).reverse().join(" ");

/** `#app .card.wide A`: the same from the nearest id down. */
export function anchoredSelector(path: EventTarget[]) {
  const steps = selectorSteps(path);
  const anchor = steps.findIndex((step) => step.startsWith("#"));
  return (anchor < 0 ? steps : steps.slice(0, anchor + 1)).reverse().join(" ");
}

/** `/html/body/div[2]/a`, or from the nearest id down: `//*[@id="app"]/a`. */
export function xpath(element: Element | null) {
  const steps: string[] = [];
  for (; element; element = element.parentElement) {
    const { tagName, parentElement } = element;
    const id = element.getAttribute("id");
    if (id && tagName !== "BODY" && tagName !== "HTML") return `//*[@id="${id}"]/${steps.join("/")}`;
    const namesakes = Array.from(parentElement?.children ?? []).filter((child) => child.tagName === tagName);
    steps.unshift(
      tagName.toLowerCase() + (namesakes.length > 1 ? `[${namesakes.indexOf(element) + 1}]` : ""),
    );
  }
  return `/${steps.join("/")}`;
}
