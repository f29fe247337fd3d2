/*
 * Loads the kit with its styles and gives tests ways to mount elements, send native events and
 * record them. `dom-library` comes first because the kit uses the global jQuery.
 */
import { afterEach } from "vitest";
import "../dom-library";
import "../kit";
import "../styles/kit.css";

afterEach(() => {
  // jQuery's `remove` also drops data and handlers.
  jQuery("body > :not(script)").remove();
});

export const mount = (markup: string) => jQuery(markup).appendTo(document.body);

export const click = (element: JQuery) => element[0]!.click();

export const press = (element: JQuery, type: "keydown" | "keyup", key: string) =>
  element[0]!.dispatchEvent(new KeyboardEvent(type, { key, bubbles: true, cancelable: true }));

/** The types of the events that the element gets from now on. */
export function watch(element: JQuery, types: string) {
  const seen: string[] = [];
  element.on(types, ({ type }) => void seen.push(type));
  return seen;
}
