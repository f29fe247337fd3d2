import type { Build } from "./builds";
import { quietly } from "./quietly";

// What all reporters of a page share.

type Mode = "PRELOAD" | "NORMAL" | "INTERACT";

export let build: Build;

/** PRELOAD while the page is rendered ahead of its visit, INTERACT when it says itself that its first screen is done. */
export let mode: Mode = "NORMAL";

/** The fields that all records of this page share. */
export let pageValues: Record<string, unknown>;

export function selectBuild(used: Build) {
  build = used;
  store.timeOrigin = Math.floor(navigationStart());
  pageValues = build.pageFields();
}

/** Milliseconds since navigation start. */
export const now = () => performance.now();
export const wholeNow = () => Math.floor(now());

/** When the navigation started, by the device's clock as it stands now. */
export const navigationStart = () => Date.now() - now();

/** Values that the reporter's parts, and pages, leave for the page-view record. */
export const store: Record<string, any> = {};

type Handler = (details?: any) => void;
const channels: Record<string, Handler[]> = {};

export function subscribe(name: string, handler: Handler) {
  if (typeof handler !== "function") throw new Error("event handler must be a function.");
  (channels[name] ||= []).push(handler);
}

export function broadcast(name: string, details?: unknown) {
  for (const handler of channels[name] || []) quietly(() => handler(details));
}

export function changeMode(value: unknown) {
  const next = String(value || "normal").toUpperCase() as Mode;
  if (next !== mode && /^(PRELOAD|NORMAL|INTERACT)$/.test(next)) {
    mode = next;
    broadcast("_change_mode");
  }
}
