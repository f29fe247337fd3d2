/*
 * Builds an outline from the headings that the agreement has at the time of the call; headings
 * added later don't appear. Numbers and linked titles are two parallel lists, so an entry must be
 * added to both or to neither. The finished elements then go to `initMenuTreeEvents`, which marks
 * the clicked title and toggles the panel.
 */
import { element } from "../../shared/markup";

const currentClass = "mt-r-active";

/** A floating list of the agreement's headings, and the icon that shows and hides it. */
export function initMenuTree() {
  const headings = document.querySelector(".agr-content")?.querySelectorAll(".setasthetitle") ?? [];
  const numbers = element("ul");
  const titles = element("ul");
  // Positions start at 0 and count blank headings too: if the second of three is blank, the list
  // shows 0 and 2.
  for (const [position, { id, textContent }] of Array.from(headings).entries()) {
    if (!textContent?.trim()) continue;
    numbers.append(element("li", {}, position));
    const link = element("a", { href: `#${id}` }, textContent);
    titles.append(element("li", { title: textContent, "data-id": id }, link));
  }
  // Without a usable heading the page gets neither panel nor icon.
  if (!titles.firstChild) return;

  const arrow = element(
    "span",
    { id: "menuTreeArrow", class: "arrow-top" },
    element("span", { class: "top-arrow1" }),
    element("span", { class: "top-arrow2" }),
  );
  const icon = element(
    "button",
    { id: "menuTreeIcon", type: "button", class: "menu-tree-icon menuTreeNav", "aria-label": "目录" },
    arrow,
  );
  const panel = element(
    "nav",
    { id: "menuTree", class: "menu-tree clearfix", "aria-label": "目录" },
    element("div", { class: "menu-tree-l", "aria-hidden": "true" }, numbers),
    element("div", { class: "menu-tree-r" }, titles),
  );
  document.body.append(icon, panel);
  initMenuTreeEvents({ icon, arrow, panel, titles });
}

function initMenuTreeEvents(outline: Record<"icon" | "arrow" | "panel" | "titles", HTMLElement>) {
  const { icon, arrow, panel, titles } = outline;
  titles.addEventListener("click", ({ target }) => {
    // A click between the items finds no `li`, which clears the mark from all of them.
    const clicked = target instanceof Element && target.closest("li");
    for (const item of titles.children) item.classList.toggle(currentClass, item === clicked);
  });
  icon.addEventListener("click", () => {
    // The computed style is read because the inline one is empty until the first click. The arrow
    // follows the panel's state.
    const display = getComputedStyle(panel).display === "none" ? "block" : "none";
    panel.style.display = display;
    arrow.style.display = display;
  });
}
