import type { IncomingHttpHeaders, IncomingMessage } from "node:http";
import { buffer } from "node:stream/consumers";
import { TLSSocket } from "node:tls";
import { fromLocalHost } from "../../build/local-hosts.ts";
import { asRecord } from "../../src/shared/values/objects.ts";
import type { Fault } from "./faults.ts";

/** A request as the production host would see it: `npm start`'s local names are translated back. */
export interface ServiceRequest {
  url: URL;
  method: string;
  headers: IncomingHttpHeaders;
  /** What the route's ":name" and "*" matched, decoded. */
  params: Record<string, string>;
  /** Decoded. */
  query: Record<string, string>;
  /** Not decoded. */
  cookies: Record<string, string>;
  body: string;
  /** The body as it came, for uploads. */
  bytes: Buffer;
  /** The fault that is set on this URL, for a service that has kinds of its own. */
  fault?: Fault;
}

export async function readRequest(incoming: IncomingMessage): Promise<ServiceRequest> {
  const { headers, method = "GET" } = incoming;
  const scheme = incoming.socket instanceof TLSSocket ? "https" : "http";
  const url = new URL(`${scheme}://${fromLocalHost(headers.host ?? "localhost")}${incoming.url}`);
  const bytes = await buffer(incoming);
  return {
    url,
    method,
    headers,
    params: {},
    query: Object.fromEntries(url.searchParams),
    cookies: parseCookies(headers.cookie),
    body: bytes.toString(),
    bytes,
  };
}

function parseCookies(header = "") {
  const cookies: Record<string, string> = {};
  for (const pair of header.split("; ")) {
    const separator = pair.indexOf("=");
    if (separator > 0) cookies[pair.slice(0, separator)] ??= pair.slice(separator + 1);
  }
  return cookies;
}

/** The fields of a posted form. */
export const formOf = ({ body }: Pick<ServiceRequest, "body">): Record<string, string> =>
  Object.fromEntries(new URLSearchParams(body));

/** The members of a posted JSON object; none if the body is anything else. */
export function jsonOf({ body }: Pick<ServiceRequest, "body">): Record<string, unknown> {
  try {
    return asRecord(JSON.parse(body));
  } catch {
    return {};
  }
}

/** The production domain of a host or an origin: "vendaro.com" for "http://m.vendaro.localhost:8000". */
export const siteOf = (hostOrOrigin: string) =>
  fromLocalHost(hostOrOrigin.replace(/^.*\/\//, ""))
    .split(".")
    .slice(-2)
    .join(".");
