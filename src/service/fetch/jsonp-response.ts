import { type JsonpOptions, requestJsonp } from "../../shared/jsonp";

/** Requests JSONP for callers who expect the response of a fetch. `address` ends where a pair can follow. */
export async function jsonpResponse(address: string, key: string, name: string, options: JsonpOptions) {
  try {
    const data = await requestJsonp(`${address}${key}=${name}`, name, options);
    return { ok: true, json: () => Promise.resolve(data) };
  } catch (reason) {
    throw new Error(`JSONP request to ${address} ${reason === "timeout" ? "timed out" : "error"}`);
  }
}

/** The address up to where a further pair can follow. A script's address has no fragment. */
export function openQuery(address: string) {
  const whole = address.replace(/#.*/, "");
  return whole + (whole.includes("?") ? "&" : "?");
}
