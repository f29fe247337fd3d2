import { whenUnloading } from "../../../shared/departure";
import type { Feature } from "../build";
import { now } from "./clock";
import { quietly } from "./debug";
import { broadcast, subscribe } from "./page-state";

export const containerLeaveEvents = ["BZQ.Event.Unload", "BZQ.Event.Key.Back"];

const sendDelayMs = 10;
const pendingSends: (() => void)[] = [];

/** A page that is still there by then isn't leaving: a link has opened an app, or the browser has brought it back. */
const maxUnloadMs = 1000;

let unloadTime = Number.NEGATIVE_INFINITY;

/** The page is being unloaded, or its app container is closing it. */
export const isUnloading = () => now() < unloadTime + maxUnloadMs;

/** Sends after a short delay, or at once when the page unloads. */
export function sendSoon(send: () => void) {
  pendingSends.push(send);
  if (isUnloading()) sendNext();
  else setTimeout(sendNext, sendDelayMs);
}

function sendNext() {
  const send = pendingSends.shift();
  if (send) quietly(send);
}

/** Calls back each time that the page begins to unload. */
export const onUnload = (callback: () => void) => subscribe("_page_unload", callback);

function handleUnload() {
  if (isUnloading()) return;
  unloadTime = now();
  while (pendingSends.length) sendNext();
  broadcast("_page_unload");
}

export const watchUnload: Feature = () => {
  whenUnloading(handleUnload);
  for (const type of containerLeaveEvents) document.addEventListener(type, handleUnload);
  return undefined;
};
