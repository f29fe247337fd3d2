/*
 * Builds the frame that flows put their content into, along with small helpers for markup and
 * removal. `baseTemplate` only creates elements and returns them; inserting them is left to the
 * caller. Optional parts come out as false or undefined children.
 */
import { element } from "../../shared/markup";
import { navigate, safeUrl } from "../../shared/urls/safe-url";
import { languageOf } from "../texts/choose";
import type { RenderProps } from "./config";
import { environment } from "./environment";
import { imageUrl } from "./images";

export const frameId = "sentrel-punish";
const halfScreenBelowPx = 550;

/**
 * Taken from the third parameter of `element`, so that it follows whatever that function accepts
 * as a child.
 */
export type Content = Parameters<typeof element>[2];

/** The nodes of a text from the tables or the server's configuration, which may hold markup. Never of the URL. */
export function markup(html = "") {
  // Nodes inside a template are inert: images don't load until the nodes are inserted. Inserting
  // the fragment empties it, so each use needs a call of its own.
  const template = element("template");
  template.innerHTML = html;
  return template.content;
}

export const removeDom = (id: string) => document.getElementById(id)?.remove();

/** The frame around all flows but the pure forms: logo, content and bottom line. */
export function baseTemplate(props: RenderProps, content: HTMLElement) {
  const { action, isMobile, uuid, copyright, headerConfig } = props;
  return element(
    "main",
    { id: frameId, class: `sentrel-punish ${action} ${layoutClass()}`, lang: languageOf(props) },
    header(props),
    element(
      "div",
      { class: "wrapper" },
      !!headerConfig?.isHeaderShow && controlHeader(headerConfig.backUrl),
      element("div", { class: "content-inside" }, content),
      element(
        "div",
        { class: "copyright" },
        isMobile && markup(uuid),
        copyright !== "null" && markup(copyright),
      ),
    ),
  );
}

/** Where desktops show the identifier. Phones have it in the bottom line. */
export const identifierParagraph = ({ isMobile, uuid }: RenderProps, className = "p-uuid-tips") =>
  element("p", { class: className }, !isMobile && markup(uuid));

function layoutClass() {
  const { isMobile, isPc, isAjax } = environment();
  const height = innerHeight || screen.height;
  // A phone page 549 pixels high is "mobile half", one of 550 is "mobile". Where `innerHeight` is
  // 0 the screen's height decides, and if that is 0 too, the page counts as full.
  if (isMobile) return height && height < halfScreenBelowPx ? "mobile half" : "mobile";
  return isAjax && !isPc ? "pc-ajax" : "pc";
}

function header({ logo, logoLink }: RenderProps) {
  // The server may write the word "null" instead of leaving the logo out, and as a non-empty
  // string it would pass the first test.
  if (!logo || logo === "null") return undefined;
  const title = "点击查看源网页";
  const link = element(
    "a",
    { href: safeUrl(logoLink), target: "_top" },
    element("img", { src: logo, title, alt: title }),
  );
  return element(
    "div",
    { id: "J_Header", class: "header clearfix" },
    element("h1", { id: "logo", class: "logo" }, link),
  );
}

function controlHeader(backUrl?: string) {
  // Declared as type "button", since a button within a form would otherwise submit it.
  const button = (name: "back" | "refresh", onclick: () => void) =>
    element(
      "button",
      { type: "button", class: name, onclick },
      element("img", { src: imageUrl(name), alt: name, width: 24, height: 24 }),
    );
  return element(
    "div",
    { class: "control-header" },
    button("back", () => navigate(backUrl, { replace: true })),
    button("refresh", () => location.reload()),
  );
}
