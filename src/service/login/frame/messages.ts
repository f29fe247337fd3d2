import { attempt } from "../../../shared/guarded";
import { isObject, type UnknownRecord } from "../../../shared/values/objects";

/** A message as it arrives, posted or by the window's name. */
export interface Envelope {
  origin: string;
  data: unknown;
}

/** Parses a frame's message, URI-encoded JSON; "" when it is none. */
export function readMessage(data: unknown): UnknownRecord | "" {
  if (typeof data !== "string" || !data.includes("action")) return "";
  const message: unknown = attempt(() => JSON.parse(decodeURIComponent(data)));
  return isObject(message) ? message : "";
}

const separator = "[login-iframe-message]";
const pollIntervalMs = 50;

/**
 * Browsers without `postMessage` get messages through the window's name. Calls back for each new one; the
 * function returned stops that and restores the name.
 */
export function watchWindowName(ownName: string, onMessage: (message: Envelope) => void) {
  let last = "";
  window.name = "";
  const timer = setInterval(() => {
    const { name } = window;
    if (name === last || !name.includes(separator)) return;
    last = name;
    const [origin = "", data] = name.split("[@]").pop()!.split(separator);
    onMessage({ origin, data });
  }, pollIntervalMs);
  return () => {
    clearInterval(timer);
    window.name = ownName;
  };
}
