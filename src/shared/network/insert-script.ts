import { element } from "../markup";

/** Loads a script without blocking, from before the page's first one. Functions among the attributes are listeners. */
export function insertScript(src: string, attributes?: Record<string, unknown>) {
  const script = element("script", { async: true, ...attributes, src });
  const first = document.scripts[0];
  if (first) first.before(script);
  else document.documentElement.append(script);
}
