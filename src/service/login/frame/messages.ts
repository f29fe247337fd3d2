/** What the sign-in page in the frame asks for. */
export interface FrameMessage {
  showIframe?: unknown;
  hideIframe?: unknown;
  action?: "resizeIframe" | "refreshIframe" | "otherAction";
  width?: number | string;
  height?: number | string;
  [detail: string]: unknown;
}

/** A message as it arrives, posted or by the window's name. */
export interface Envelope {
  origin: string;
  data: unknown;
}

/** Reads a frame's message; "" when it is none. */
export function readMessage(text: unknown): FrameMessage | "" {
  if (typeof text !== "string" || !text.includes("action")) return "";
  try {
    const message = JSON.parse(decodeURIComponent(text));
    return Object(message) === message ? message : "";
  } catch {
    return "";
  }
}

const mark = "[login-iframe-message]";

/**
 * Browsers without posted messages take them from the window's name: calls back for each new one. The answer
 * stops that and gives the window its name back.
 */
export function watchWindowName(ownName: string, receive: (message: Envelope) => void) {
  let last = "";
  window.name = "";
  const timer = setInterval(() => {
    const { name } = window;
    if (name === last || !name.includes(mark)) return;
    last = name;
    const [origin, data] = name.split("[@]").pop()!.split(mark);
    receive({ origin: origin!, data });
  }, 50);
  return () => {
    clearInterval(timer);
    window.name = ownName;
  };
}
