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
