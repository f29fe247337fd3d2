import type { ServiceRequest } from "../../server/api.ts";
import { scriptFile } from "./script-file.ts";

/** Reads "<name>/<key>=<value>…/data.jsonp". The name may hold "/" and "=", so `isParam` says where it ends. */
export function parseFallbackPath({ params }: ServiceRequest, isParam: RegExp) {
  const segments = (params["*"] ?? "").split("/");
  if (segments.pop() !== "data.jsonp") return undefined;
  const firstParam = segments.findIndex((segment) => isParam.test(segment));
  const pairs = firstParam < 0 ? [] : segments.splice(firstParam).map((segment) => segment.split(/=(.*)/));
  const values: Record<string, string | undefined> = Object.fromEntries(pairs);
  return { name: segments.join("/"), params: values };
}

/** A static file can't read the query: the name of its callback follows from its path. */
export function fallbackScript(name: string, params: object, data: unknown) {
  return scriptFile(["callback", name, ...Object.entries(params).flat()].join("_"), data);
}
