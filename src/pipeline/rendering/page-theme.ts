/*
 * Writes a page theme to inline styles on `document.body`, leaving colour and image alone where
 * the theme gives none.
 */
import type { PageTheme } from "../../pagedata/api";

/** Gives the page the background that its theme asks for. */
export function applyTheme(theme: PageTheme | null | undefined) {
  const { backgroundColor, backgroundImageUrl, backgroundPosition } = theme ?? {};
  const { style } = document.body;
  style.minHeight = "100vh";
  if (backgroundColor) style.backgroundColor = backgroundColor;
  if (backgroundImageUrl) {
    // Quoting keeps parentheses or spaces in the URL from ending `url()` early.
    style.backgroundImage = `url(${JSON.stringify(backgroundImageUrl)})`;
    style.backgroundSize = "100% auto";
    style.backgroundAttachment = backgroundPosition === "scroll" ? "scroll" : "fixed";
  }
}
