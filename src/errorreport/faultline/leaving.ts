import { broadcast, subscribe } from "./page-state";

const delay = 10;
const waiting = new Set<() => void>();

/** The page is being unloaded, or its app container closes it. */
export let isLeaving = false;

/** Lets a record go a moment from now, or at once when the visitor leaves. */
export function sendSoon(send: () => void) {
  const sendOnce = () => {
    if (waiting.delete(sendOnce)) send();
  };
  waiting.add(sendOnce);
  if (isLeaving) sendOnce();
  else setTimeout(sendOnce, delay);
}

function sendWaiting() {
  for (const send of waiting) send();
}

/** Calls back once, when the visitor leaves. */
export const onLeaving = (callback: () => void) => subscribe("_page_unload", callback);

function leave() {
  sendWaiting();
  if (isLeaving) return;
  isLeaving = true;
  broadcast("_page_unload");
}

export function watchLeaving() {
  // Phones leave many pages without the first event, and put others away with none but the last.
  window.addEventListener("beforeunload", leave);
  window.addEventListener("pagehide", leave);
  document.addEventListener("BZQ.Event.Unload", leave);
  document.addEventListener("BZQ.Event.Key.Back", leave);
  document.addEventListener("visibilitychange", sendWaiting);
}
