// The pieces that all menus are made of.
import { type Content, element } from "../../../shared/markup";
import { safeUrl } from "../../../shared/urls/safe-url";

type Attributes = Record<string, unknown>;

const glyphs = {
  home: "\ue600",
  "site-map": "\ue601",
  messages: "\ue602",
  cart: "\ue603",
  favorite: "\ue604",
  arrow: "\ue605",
};

export const icon = (name: keyof typeof glyphs, attributes: Attributes = {}, className = "") =>
  element(
    "span",
    { class: `g-icon g-icon-${name} ${className}`.trim(), "aria-hidden": "true", ...attributes },
    glyphs[name],
  );

/** The bar may stand in a frame; its links leave it. */
export const link = (url: unknown, attributes: Attributes, ...content: Content[]) =>
  element("a", { href: safeUrl(url), target: "_top", ...attributes }, ...content);

export const block = (className: string, ...content: Content[]) =>
  element("div", { class: className }, ...content);

/** A button, so that the keyboard can open a menu whose head is a link. */
export const arrow = (menuName: string) =>
  element(
    "button",
    {
      type: "button",
      class: "arrow-icon-wrapper",
      "aria-label": `${menuName}菜单`,
      "aria-expanded": "false",
    },
    icon("arrow", {}, "arrow-icon"),
  );

export const cartLabel = (count: Content) => [icon("cart"), element("span", {}, "购物车"), count];
