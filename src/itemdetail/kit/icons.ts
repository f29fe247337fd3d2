/**
 * Draws icons as inline SVG from one table of path data, whose keys are also the names the type
 * checker accepts.
 */
const paths = {
  chevron: "M8 3l9 9-9 9",
  close: "M5 5l14 14M19 5L5 19",
  shop: "M4.5 11.5V20h15v-8.5M3 9l2-5h14l2 5a3 3 0 0 1-6 0 3 3 0 0 1-6 0 3 3 0 0 1-6 0zM10 20v-5h4v5",
  support:
    "M12 3.5c-5 0-9 3.4-9 7.7 0 2.4 1.3 4.5 3.3 5.9V21l4-2.2 1.7.1c5 0 9-3.4 9-7.7s-4-7.7-9-7.7zM8.5 12c1.8 2.2 5.2 2.2 7 0",
  star: "M12 3l2.8 5.8 6.3.9-4.6 4.4 1.1 6.4-5.6-3-5.6 3 1.1-6.4L2.9 9.7l6.3-.9z",
  cart: "M2.5 4h2.7l2.3 11.5h11L21 7.5H6M9 19.5v.5M17 19.5v.5",
  check: "M12 2.5l8 3v6c0 5-3.5 8.5-8 10-4.5-1.5-8-5-8-10v-6zM8.5 12l2.5 2.5 4.5-5",
};

/** A line drawing in the colour of the text around it. */
export function icon(name: keyof typeof paths, sizePx = 22, className = "icon") {
  // The HTML parser turns the markup into real SVG nodes, which document.createElement("svg")
  // would not give.
  const holder = document.createElement("div");
  holder.innerHTML = `<svg class="${className}" width="${sizePx}" height="${sizePx}" viewBox="0 0 24 24" aria-hidden="true"><path d="${paths[name]}"/></svg>`;
  // The svg tag opens the markup with no whitespace before it, which would come first as a text
  // node.
  return holder.firstChild;
}

/** Marks what leads to more. */
export const chevron = () => icon("chevron", 13, "icon-viewall");
