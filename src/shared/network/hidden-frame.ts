import { whenLoaded } from "../async/page-ready";

const holdLimitMs = 5000;

/** Adds a hidden frame. A page isn't loaded before its frames: one that hangs makes way, and loads anew afterwards. */
export function addHiddenFrame(frame: HTMLIFrameElement) {
  const parent = document.body ?? document.documentElement;
  parent.append(frame);
  const timer = setTimeout(() => {
    if (document.readyState === "complete" || !frame.isConnected) return;
    // Whoever removes the frame meanwhile removes it from here.
    const waitingRoom = new DocumentFragment();
    waitingRoom.append(frame);
    whenLoaded(() => parent.append(waitingRoom));
  }, holdLimitMs);
  frame.addEventListener("load", () => clearTimeout(timer), { once: true });
}
