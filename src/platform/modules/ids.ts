import { globalScope } from "../../shared/runtime";

export type ModuleType = "js" | "css";

/** Whether an id or URL names a style sheet or a script. */
export const typeOf = (id: string): ModuleType => (id.endsWith(".css") ? "css" : "js");

/** The form in which an id is a registry key, however it was written. */
export function normalizeId(id: string) {
  return absoluteUrl(id).replace(/\/$/, "/index").replace(/\.js$/, "");
}

/** Resolves what begins with "/" or "." against the page; anything else stays as it is. */
export function absoluteUrl(url: string) {
  // Builds and servers plan requests without a page.
  const { protocol, host, pathname } = globalScope.location || new URL("https://localhost");
  const origin = `${protocol}//${host}`;
  if (url[0] !== "/") return normalizePath(origin + pathname, url);
  return (url[1] === "/" ? protocol : origin) + url;
}

/** Resolves a path that begins with "." against an id or URL; any other path stays as it is. */
export function normalizePath(base: string, path: string) {
  if (path[0] !== ".") return path;
  const [origin = ""] = /^(\w+:)?\/\/[^/]*\/?/.exec(base) || [];
  const segments = base.slice(origin.length).split("/");
  segments.pop();
  for (const segment of path.split("/")) {
    if (segment === "..") segments.pop();
    else if (segment !== ".") segments.push(segment);
  }
  return origin + segments.join("/").replace(/\/\/+/, "/");
}

/** The same for a path that is relative even without a leading dot. */
export function resolveRelative(base: string, path: string) {
  return normalizePath(base, path.replace(/^[^.]/, "./$&"));
}
