import { broadcast, subscribe } from "./page-state";
import { quietly } from "./quietly";

const delay = 10;
const waiting: (() => void)[] = [];

/** The page is being unloaded, or its app container closes it. */
export let isLeaving = false;

/** Lets a record go a moment from now, or at once when the visitor leaves. */
export function sendSoon(send: () => void) {
  waiting.push(send);
  if (isLeaving) sendNext();
  else setTimeout(sendNext, delay);
}

function sendNext() {
  const send = waiting.shift();
  if (send) quietly(send);
}

/** Calls back once, when the visitor leaves. */
export const onLeaving = (callback: () => void) => subscribe("_page_unload", callback);

function leave() {
  if (isLeaving) return;
  isLeaving = true;
  while (waiting.length) sendNext();
  broadcast("_page_unload");
}

export function watchLeaving() {
  // Phones leave many pages without the first event.
  window.addEventListener("beforeunload", leave);
  window.addEventListener("pagehide", leave);
  document.addEventListener("BZQ.Event.Unload", leave);
  document.addEventListener("BZQ.Event.Key.Back", leave);
}
