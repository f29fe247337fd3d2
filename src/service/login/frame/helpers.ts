// Small helpers that pages find on each embedder.

import { isObject, type UnknownRecord } from "../../../shared/values/objects";

/** A shallow merge into a new object, which stops at the first missing argument. */
export function merge(...sources: (object | undefined)[]): UnknownRecord {
  const end = sources.findIndex((source) => !source);
  return Object.assign({}, ...(end < 0 ? sources : sources.slice(0, end)));
}

export function toQueryPair(key: string, value?: unknown) {
  return value === undefined ? key : `${key}=${encodeURIComponent(String(value ?? ""))}`;
}

export function toQueryString(values: UnknownRecord) {
  return Object.keys(values)
    .map((key) => {
      const pair = (value: unknown) => toQueryPair(encodeURIComponent(key), value);
      const value = values[key];
      return Array.isArray(value) ? value.map(pair).join("&") : pair(value);
    })
    .filter(Boolean)
    .join("&");
}

/** JSON in which every scalar is a string and objects lack their falsy members. */
export function json2str(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(json2str).join(",")}]`;
  if (!isObject(value)) return JSON.stringify(String(value));
  const members = Object.entries(value).filter(([, member]) => member);
  return `{${members.map(([key, member]) => `${JSON.stringify(key)}:${json2str(member)}`).join(",")}}`;
}

export const get = (target: string | HTMLElement) =>
  typeof target === "string" ? document.getElementById(target) : target;

export const hasClass = (target: Element, name: string) => target.classList.contains(name);
export const addClass = (target: Element, name: string) => target.classList.add(name);
export const removeClass = (target: Element, name: string) => target.classList.remove(name);

type Target = EventTarget & { attachEvent?(type: string, listener: EventListener): void };

export function on(target: Target, type: string, listener: EventListener) {
  if (target.attachEvent) target.attachEvent(`on${type}`, listener);
  else target.addEventListener(type, listener);
}
