// The widgets stand on pages that know nothing of them, so each element carries its own styles.
import { element } from "../../shared/markup";
import { reporting } from "./errors";

/** Numbers are pixels of the design, so unitless values have to be strings. */
export type Styles = { [Name in keyof CSSStyleDeclaration]?: string | number };

const designWidthPx = 375;
/** The highest widget needs so much. A phone on its side has less for each pixel of its width. */
const neededHeightPx = 420;

/** A length of the design on this page: in rem where the page scales itself by its root's font size. */
export function px2rem(value: number) {
  const root = document.documentElement ?? document.body;
  const pixels = value * Math.min(root.clientWidth / designWidthPx, innerHeight / neededHeightPx);
  const remPx = reporting("px2rem", () => root.style.fontSize && getComputedStyle(root).fontSize);
  return remPx ? `${pixels / Number.parseFloat(remPx)}rem` : `${pixels}px`;
}

export function setStyles(target: HTMLElement, styles: Styles) {
  for (const [name, value] of Object.entries(styles)) {
    Object.assign(target.style, { [name]: typeof value === "number" ? px2rem(value) : value });
  }
}

type Content = Node | string | false;

export function styled(
  name: keyof HTMLElementTagNameMap,
  attributes: Record<string, unknown>,
  styles: Styles,
  ...content: Content[]
) {
  const made = element(name, attributes, ...content);
  setStyles(made, { boxSizing: "border-box", ...styles });
  return made;
}

export const block = (styles: Styles, ...content: Content[]) => styled("div", {}, styles, ...content);

export const image = (src: string, styles: Styles) => styled("img", { src, alt: "" }, styles);

/** Its tap doesn't reach the page. */
export function button(
  attributes: Record<string, unknown>,
  styles: Styles,
  onTap: () => void,
  ...content: Content[]
) {
  const onclick = (event: Event) => {
    event.stopPropagation();
    onTap();
  };
  const plain = { margin: 0, padding: 0, border: "none", background: "none", fontFamily: "inherit" };
  return styled("button", { type: "button", onclick, ...attributes }, { ...plain, ...styles }, ...content);
}

export const cssUrl = (url: unknown) => `url(${JSON.stringify(url)})`;

export const centredRow: Styles = { display: "flex", alignItems: "center", justifyContent: "center" };
export const centredColumn: Styles = { display: "flex", alignItems: "center", flexDirection: "column" };
