import { isPlainObject } from "../../shared/objects";
import { gatewayFallbackHost } from "../../shared/settings/gateway";
import type { WrapperParams } from "./gateway-call";

/** Why a stored copy is of no use: it did not arrive, or it is not one. */
export type CopyTrouble = "0011" | "0210";

/** Fetches the content network's copy of an answer. Nothing when there is none to use; `complain` hears why. */
export async function fetchStoredCopy(params: WrapperParams, complain: (trouble: CopyTrouble) => void) {
  const text = await fetchText(params);
  if (text === undefined) return complain("0011");
  const document = parse(text);
  const { success, result } = document ?? {};
  if (document && !(success && result && !result.backup)) return document;
  complain("0210");
}

async function fetchText(params: WrapperParams) {
  try {
    if (typeof params.data === "string") params.data = JSON.parse(params.data);
    const response = await fetch(copyAddress(params), { credentials: "omit" });
    if (response.status === 200) return await response.text();
  } catch {
    // cut off, refused or without an address
  }
}

function parse(text: string): Record<string, any> | undefined {
  try {
    const document = JSON.parse(text);
    if (isPlainObject(document)) return document;
  } catch {
    // no JSON
  }
}

/** Where the copy lies: its name holds the request's data, sorted. */
export function copyAddress({ api, v, data, requiredParams, encodeParam }: WrapperParams) {
  const values = (data ?? {}) as Record<string, unknown>;
  const key = Object.keys(values)
    .filter((name) => values[name] !== undefined && values[name] !== "")
    .filter((name) => !requiredParams || requiredParams.includes(name))
    .map((name) => `${name}-${(encodeParam ? encodeURIComponent : toPathPart)(String(values[name]))}`)
    .sort()
    .join("_");
  return `//${gatewayFallbackHost}/gatx/${api}_${v || "1.0"}/${key}`;
}

/** Leaves a value as it stands, but for what would lead to another file. */
function toPathPart(value: string) {
  const part = value.replace(/[?#\\\t\n\r]/g, encodeURIComponent);
  return /(^|\/)(\.|%2e){1,2}(\/|$)/i.test(part) ? part.replace(/\//g, "%2F") : part;
}
