import { button, type Content, div, element } from "../kit";

const section = (title: string, ...content: Content[]) =>
  element(
    "div",
    { class: "group", role: "group", "aria-label": title },
    element("h3", {}, title),
    ...content,
  );

export const optionGroup = (title: string, options: HTMLElement[]) =>
  section(title, div("options", ...options));

/** A button that can be chosen and given up again. While it is unavailable it stays in the tab order, and does nothing. */
export function option(onToggle: (isChosen: boolean) => void, ...content: Content[]) {
  const onclick = () => {
    if (made.getAttribute("aria-disabled") !== "true") onToggle(made.getAttribute("aria-pressed") !== "true");
  };
  const made = button({ class: "option", "aria-pressed": "false", onclick }, ...content);
  return made;
}

export const markChosen = (target: Element, isChosen: boolean) =>
  target.setAttribute("aria-pressed", String(isChosen));

export const markAvailable = (target: Element, isAvailable: boolean) =>
  target.setAttribute("aria-disabled", String(!isAvailable));
