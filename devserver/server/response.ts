import { createHash } from "node:crypto";
import { readFile } from "node:fs/promises";
import type { OutgoingHttpHeaders, ServerResponse } from "node:http";
import { extname } from "node:path";
import { toLocalHosts } from "../../build/local-hosts.ts";
import { compress } from "./compress.ts";
import type { ServiceRequest } from "./request.ts";

export interface ServiceResponse {
  /** Default: 200. */
  status?: number;
  /** A content type, or one of the short names of `contentTypes`. Default: "text". */
  type?: string;
  body?: string | Buffer;
  /** Names in lower case. */
  headers?: Record<string, string | string[]>;
  /** Browsers may cache it for good, or for minutes. Default: they may not store it at all. */
  cache?: boolean | "minutes";
  /** Host names in the body stay as they are, also where pages use local names. */
  verbatim?: boolean;
}

const contentTypes: Record<string, string> = {
  html: "text/html; charset=utf-8",
  js: "text/javascript; charset=utf-8",
  css: "text/css; charset=utf-8",
  json: "application/json; charset=utf-8",
  text: "text/plain; charset=utf-8",
  svg: "image/svg+xml",
  gif: "image/gif",
  png: "image/png",
};

type Options = Omit<ServiceResponse, "body">;

export const text = (body: string, options?: Options): ServiceResponse => ({
  type: "text",
  body,
  ...options,
});
export const html = (body: string, options?: Options) => text(body, { type: "html", ...options });
export const script = (body: string, options?: Options) => text(body, { type: "js", ...options });
export const json = (value: unknown, options?: Options) =>
  text(JSON.stringify(value), { type: "json", ...options });

/** A script that calls `callback`; plain JSON if the request named none, or anything but a function's name. */
export const jsonp = (callback: string | undefined, value: unknown, options?: Options) =>
  callback && /^[\w$]+(\.[\w$]+)*$/.test(callback)
    ? script(`${callback}(${JSON.stringify(value)})`, options)
    : json(value, options);

export const redirect = (location: string, headers?: Options["headers"]): ServiceResponse => ({
  status: 303,
  headers: { ...headers, location },
});

/** A file beside the service, read for each request: `file("./login.html", import.meta.url)`. */
export async function file(path: string, base: string, options?: Options): Promise<ServiceResponse> {
  const bytes = await readFile(new URL(path, base));
  const type = extname(path).slice(1);
  const isText = /charset|xml/.test(contentTypes[type] ?? "");
  return { type, body: isText ? bytes.toString() : bytes, ...options };
}

/** Lets the page that asks read the response, also with cookies. */
export const corsHeaders = ({ headers }: ServiceRequest): Record<string, string> => ({
  "access-control-allow-origin": headers.origin ?? "*",
  "access-control-allow-credentials": "true",
  "access-control-allow-headers": headers["access-control-request-headers"] ?? "*",
});

export const escapeHtml = (value: string) => value.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

const minCompressedLength = 500;

interface SendOptions {
  /** Production host names in the body become names on this machine. */
  localPort?: number;
  /** Files are as small as a CDN makes them. */
  compressesLikeCdn?: boolean;
}

export function sendResponse(
  request: ServiceRequest,
  response: ServiceResponse,
  outgoing: ServerResponse,
  { localPort, compressesLikeCdn }: SendOptions,
) {
  const { status, type = "text", cache, verbatim } = response;
  let { body = "" } = response;
  const headers: OutgoingHttpHeaders = {
    "content-type": contentTypes[type] ?? type,
    "cache-control": cache ? `public, max-age=${cache === "minutes" ? 300 : 31_536_000}` : "no-store",
    "timing-allow-origin": "*",
    ...response.headers,
  };
  if (typeof body === "string" && localPort && !verbatim) body = toLocalHosts(body, localPort);
  if (typeof body === "string" && body.length > minCompressedLength) {
    headers.vary ??= "Accept-Encoding";
    const encodings = String(request.headers["accept-encoding"] ?? "");
    const compressed = compress(body, encodings, !!cache && !!compressesLikeCdn);
    if (compressed) {
      headers["content-encoding"] = compressed.encoding;
      body = compressed.body;
    }
  }
  headers.etag = `"${createHash("md5").update(body).digest("base64url")}"`;
  if (!status && request.headers["if-none-match"] === headers.etag) {
    outgoing.writeHead(304, headers).end();
    return;
  }
  headers["content-length"] = Buffer.byteLength(body);
  outgoing.writeHead(status ?? 200, headers).end(body);
}
