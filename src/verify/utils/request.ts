/*
 * Sends GET and POST requests over XMLHttpRequest with form-encoded data, and builds the endpoint
 * URLs they go to from the page's config. The outcome reaches the caller through one of two
 * optional callbacks, chosen by status once the request has ended. The URL helpers work apart from
 * that: a prefix of host and path comes first, then a marker and the endpoint's name.
 */
import { attempt } from "../../shared/guarded";
import { encodeText } from "../../shared/values/text-encoding";
import { errorJson } from "../log-beacon";
import type { PageConfig } from "../page/config";
import { endpointMarker } from "../page-url";
import { log, logCodes } from "./log";

interface RequestOptions {
  url: string;
  type?: string;
  data?: Record<string, unknown>;
  /** Adds the risk signer's signature as a header. */
  sign?: boolean;
  success?(text: string, xml: Document | null, transport: XMLHttpRequest): void;
  /** The status is 0 when there was no response. */
  error?(status: number): void;
}

const requestTimeoutMs = 30_000;

export function request({ url, type = "GET", data = {}, sign, success, error }: RequestOptions) {
  const pairs = Object.entries(data).map(([name, value]) => `${encodeText(name)}=${encodeText(value)}`);
  // A random 0.4711 becomes v=04711, which keeps caches from answering a repeated GET.
  const query = [...pairs, `v=${String(Math.random()).replace(".", "")}`].join("&");
  const isPost = type.toUpperCase() === "POST";
  const fullUrl = isPost ? url : `${url}?${query}`;
  const xhr = new XMLHttpRequest();
  xhr.open(isPost ? "POST" : "GET", fullUrl);
  xhr.timeout = requestTimeoutMs;
  // The signature covers the query of a GET but not the data of a POST. Without a signature the
  // header says nosgn.
  if (sign) xhr.setRequestHeader("snrq_et", attempt(() => window.etSign?.(fullUrl)) || "nosgn");
  if (isPost) xhr.setRequestHeader("Content-Type", "application/x-www-form-urlencoded");
  // Fires after a load, a network error and a timeout alike; the last two leave the status at 0.
  xhr.onloadend = () => {
    if (xhr.status >= 200 && xhr.status < 300) success?.(xhr.responseText, xhr.responseXML, xhr);
    else error?.(xhr.status);
  };
  xhr.send(isPost ? query : null);
}

let hasLoggedPort = false;

/** The server names the TLS port also to a page that came over plain HTTP. */
export function getSubmitPathPrefix({ HOST, PATH, HMXQTOKENSTR, HMXQAPPKEY }: PageConfig) {
  let host = HOST;
  try {
    if (location.protocol === "http:" && /:443\b/.test(HOST)) {
      // The result is protocol-relative, so a kept :443 would send plain HTTP to the TLS port.
      host = HOST.replace(/:443\b/, "");
      if (!hasLoggedPort) log("http with 443", logCodes.httpWith443, HMXQTOKENSTR, HMXQAPPKEY, HOST);
      hasLoggedPort = true;
    }
  } catch (error) {
    log(`http with 443 err:${errorJson(error)}`, logCodes.httpWith443);
  }
  return `//${host}${PATH}`;
}

export const endpointUrl = (config: PageConfig, name: string) =>
  `${getSubmitPathPrefix(config)}/${endpointMarker}/${name}`;
