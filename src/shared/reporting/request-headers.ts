// For the monitors that read or add the headers of watched requests.
import { asRecord, type UnknownRecord } from "../values/objects";
import type { EndedRequest } from "./request-watcher";

/** Adds headers to a request that is not yet sent. The objects that the page gave to fetch stay as they are. */
export function addHeaders({ xhr, fetchArgs }: EndedRequest, added?: Record<string, string>) {
  if (!added) return;
  if (xhr) {
    for (const [name, value] of Object.entries(added)) xhr.setRequestHeader(name, value);
  } else if (fetchArgs) {
    const headers = new Headers(givenHeaders(fetchArgs));
    for (const [name, value] of Object.entries(added)) headers.set(name, value);
    fetchArgs[1] = { ...givenOptions(fetchArgs), headers };
  }
}

/**
 * The options of a fetch call as a plain object. Pages also give a `Request`, or an object made from their defaults,
 * whose members a spread would miss.
 */
function givenOptions([input, options]: Parameters<typeof fetch>): RequestInit {
  // Any option, headers too, makes fetch forget where a request says that it comes from.
  if (!options && input instanceof Request) {
    return { referrer: input.referrer, referrerPolicy: input.referrerPolicy };
  }
  const given: UnknownRecord = {};
  for (const name in options) given[name] = asRecord(options)[name];
  return given;
}

/** Fills `headers` as the call is made: later the page may change what it passed. */
export function noteFetchHeaders(request: EndedRequest) {
  request.headers = readHeaders(request.fetchArgs && givenHeaders(request.fetchArgs));
}

/** The headers of a fetch call, in the form in which they were given. */
export const givenHeaders = ([input, options]: Parameters<typeof fetch>) =>
  options?.headers || (typeof input === "object" && "headers" in input ? input.headers : undefined);

/** Headers in any of the forms that fetch takes, as a plain object. */
export function readHeaders(given: HeadersInit | undefined) {
  const headers: Record<string, string> = {};
  if (Array.isArray(given)) for (const [name, value] of given) headers[name] = value;
  else if (given instanceof Headers) {
    given.forEach((value, name) => {
      headers[name] = value;
    });
  } else Object.assign(headers, given);
  return headers;
}
