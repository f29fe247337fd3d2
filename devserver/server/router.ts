import { decodeSafely } from "../../src/shared/urls/query.ts";
import type { ServiceRequest } from "./request.ts";
import type { Route } from "./service.ts";

/** A route on one of its hosts. */
interface Entry {
  route: Route;
  owner: string;
  host: string;
  segments: string[];
}

/**
 * Finds the routes of a request, the most specific first. The path decides, segment by segment: a literal goes
 * before ":name", and that before "*". Among equal paths the host decides: a name goes before a pattern, and a
 * pattern with more labels before one with fewer. The order in which routes were added never counts.
 */
export class Router {
  private entries: Entry[] = [];

  /** Fails if some request would fit this route and another equally well. */
  add(route: Route, owner: string) {
    for (const entry of entriesOf(route, owner)) {
      const other = this.entries.find((known) => clash(known, entry));
      if (other) throw new Error(`Two routes clash: ${describe(other)} and ${describe(entry)}.`);
      this.entries.push(entry);
    }
  }

  /** Adds a route in place of those that it clashes with. */
  override(route: Route, owner: string) {
    const added = entriesOf(route, owner);
    this.entries = this.entries.filter((known) => !added.some((entry) => clash(known, entry))).concat(added);
  }

  match({ url, method }: Pick<ServiceRequest, "url" | "method">) {
    const segments = url.pathname.split("/");
    const routeMethod = method === "HEAD" ? "GET" : method;
    return this.entries
      .filter(
        ({ host, route }) => matchesHost(host, url.hostname) && (route.method ?? routeMethod) === routeMethod,
      )
      .sort(bySpecificity)
      .flatMap(({ route, segments: pattern }) => {
        const params = matchPath(pattern, segments);
        return params ? [{ route, params }] : [];
      });
  }
}

function entriesOf(route: Route, owner: string): Entry[] {
  // A set, since two settings may name the same host.
  return [...new Set([route.host].flat())].map((host) => {
    const entry = { route, owner, host, segments: route.path.split("/") };
    const isValid = /^(\*|\*\.[^*/]+|[^*/]+(\.\*)?)$/.test(host) && /^\/[^*?]*((?<=\/)\*)?$/.test(route.path);
    if (!isValid) throw new Error(`The route ${describe(entry)} has no valid host or path.`);
    return entry;
  });
}

const describe = ({ host, route, owner }: Entry) => `${host}${route.path} (${owner})`;

function matchesHost(pattern: string, hostname: string) {
  if (pattern.startsWith("*")) return hostname.endsWith(pattern.slice(1));
  if (pattern.endsWith("*")) return hostname.startsWith(pattern.slice(0, -1));
  return hostname === pattern;
}

function matchPath(pattern: string[], segments: string[]) {
  const params: Record<string, string> = {};
  for (const [index, expected] of pattern.entries()) {
    const segment = segments[index];
    if (segment === undefined) return undefined;
    if (expected === "*") return { ...params, "*": decodeSafely(segments.slice(index).join("/")) };
    if (expected.startsWith(":") && segment) params[expected.slice(1)] = decodeSafely(segment);
    else if (expected !== segment) return undefined;
  }
  return pattern.length === segments.length ? params : undefined;
}

// Lower ranks are more specific.
const segmentRank = (segment: string) => (segment === "*" ? 2 : segment.startsWith(":") ? 1 : 0);
const pathRank = ({ segments }: Entry) => segments.map(segmentRank).join("");
const hostRank = ({ host }: Entry) => (host.includes("*") ? 1 / host.split(".").length : 0);

const bySpecificity = (a: Entry, b: Entry) =>
  pathRank(a).localeCompare(pathRank(b)) || hostRank(a) - hostRank(b);

function clash(a: Entry, b: Entry) {
  const shape = ({ route }: Entry) => route.path.replace(/\/:[^/]*/g, "/:");
  // "pay.*" and "*.com" both match pay.vendaro.com.
  const hostsOverlap = a.host === b.host || a.host.startsWith("*") !== b.host.startsWith("*");
  const methodsOverlap = !a.route.method || !b.route.method || a.route.method === b.route.method;
  return shape(a) === shape(b) && hostRank(a) === hostRank(b) && hostsOverlap && methodsOverlap;
}
