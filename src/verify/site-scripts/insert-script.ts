import { element } from "../../shared/markup";

/** Loads a script from the place before the page's first one. `attributes` may hold `onload` and `onerror`. */
export function insertScript(src: string, attributes: Record<string, unknown>) {
  const script = element("script", { src, async: true, ...attributes });
  const first = document.querySelector("script");
  if (first) first.before(script);
  else document.head.append(script);
}

export const loadErrorMessage = (src: string, props: unknown) =>
  `function:loadJS. msg:${src}load error。props：${JSON.stringify(props)}`;
