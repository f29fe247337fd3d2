// Any site that a developer has open can send requests to this machine, and a fault can put a script on a page.
import type { IncomingHttpHeaders } from "node:http";
import { isIP } from "node:net";

const parse = (url: string) => (URL.canParse(url) ? new URL(url) : undefined);
const isLocalName = (hostname = "") => /(^|\.)localhost$/.test(hostname);
const isIpAddress = (hostname: string) => isIP(hostname.replace(/^\[|\]$/g, "")) !== 0;

/** Refuses other sites' pages, and host names that a stranger's DNS could have pointed at this machine. */
export function isAllowed({ host, origin }: IncomingHttpHeaders, localNames: boolean) {
  const target = parse(`http://${host}`);
  if (!target) return false;
  // A test's browser asks for production hosts on their default ports; any other would have to name our port.
  if (!isLocalName(target.hostname) && !isIpAddress(target.hostname)) return !localNames && !target.port;
  // Sandboxed frames have the origin "null", and collectors must hear from them too.
  if (origin === undefined || origin === "null") return true;
  const source = parse(origin);
  return isLocalName(source?.hostname) || source?.host === target.host;
}

/** Does a request come from a page of the same origin, or from no page at all (curl, the address bar)? */
export function isSameOrigin({ host, origin, "sec-fetch-site": site = "none" }: IncomingHttpHeaders) {
  return (
    (site === "none" || site === "same-origin") && (origin === undefined || parse(origin)?.host === host)
  );
}
