/*
 * Renders a template in two passes over one string: conditions are resolved from the innermost
 * outwards until none is left, then names are replaced with escaped values.
 */
import { valueAt } from "../../../shared/values/objects";

/** The innermost "{{#if name}}…{{else}}…{{/if}}". */
const condition = /\{\{#if\s+([\w.]+)\s*\}\}((?:(?!\{\{#if)[\s\S])*?)\{\{\/if\}\}/;

/** Templates with conditions and "{{name}}", whose value is written as text. */
export default class Template {
  constructor(private source: string) {}

  render(data: object) {
    const read = (path: string) => valueAt(data, ...path.split("."));
    let markup = this.source;
    while (condition.test(markup)) {
      markup = markup.replace(
        condition,
        (_, path: string, body: string) => body.split("{{else}}")[read(path) ? 0 : 1] ?? "",
      );
    }
    // Done in a single pass, so a value that itself contains "{{name}}" is not expanded again.
    // Null and undefined leave nothing, while 0 and false are written out.
    return markup.replace(/\{\{\s*([\w.]+)\s*\}\}/g, (_, path: string) =>
      String(read(path) ?? "").replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`),
    );
  }
}
