import { toast } from "./helpers";

const greetingIntervalMs = 2000;

/** Opens the page on which a visitor finishes a sign-in, and passes on the messages from its origin. */
export function openFinishingWindow(url: string, onMessage: (data: unknown) => void) {
  const { origin } = new URL(url, location.href);
  const opened = window.open(url, "_blank", "width=500,height=500");
  // Safari refuses a window that doesn't come at once after a tap.
  if (!opened) toast("System error");
  // The page responds to whoever greets it, and nothing tells us when it has loaded.
  const greeting = setInterval(() => {
    if (!opened || opened.closed) clearInterval(greeting);
    else opened.postMessage("popInit", origin);
  }, greetingIntervalMs);

  const listener = (event: MessageEvent<unknown>) => {
    if (event.origin === origin) onMessage(event.data);
  };
  window.addEventListener("message", listener);
  return {
    close: () => opened?.close(),
    stopListening: () => window.removeEventListener("message", listener),
  };
}
