// Small helpers that pages find on each embedder.

type Values = Record<string, unknown>;

/** One new object of all, later ones winning; the first missing one ends the list. */
export function merge(...sources: (object | undefined)[]): any {
  const end = sources.findIndex((source) => !source);
  return Object.assign({}, ...(end < 0 ? sources : sources.slice(0, end)));
}

export function toQueryPair(key: string, value?: unknown) {
  return value === undefined ? key : `${key}=${encodeURIComponent(String(value ?? ""))}`;
}

export function toQueryString(values: Values) {
  return Object.keys(values)
    .map((key) => {
      const pair = (value: unknown) => toQueryPair(encodeURIComponent(key), value);
      const value = values[key];
      return Array.isArray(value) ? value.map(pair).join("&") : pair(value);
    })
    .filter(Boolean)
    .join("&");
}

/** JSON in which everything is a text and objects lack their empty members. */
export function json2str(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(json2str).join(",")}]`;
  if (Object(value) !== value) return JSON.stringify(String(value));
  const members = Object.entries(value as Values).filter(([, member]) => member);
  return `{${members.map(([key, member]) => `${JSON.stringify(key)}:${json2str(member)}`).join(",")}}`;
}

export const get = (target: string | HTMLElement) =>
  typeof target === "string" ? document.getElementById(target) : target;

export const hasClass = (target: Element, name: string) => target.classList.contains(name);
export const addClass = (target: Element, name: string) => target.classList.add(name);
export const removeClass = (target: Element, name: string) => target.classList.remove(name);

export function on(target: any, type: string, handler: (event: any) => void) {
  if (target.attachEvent) target.attachEvent(`on${type}`, handler);
  else target.addEventListener(type, handler);
}
