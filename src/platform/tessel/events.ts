import type { Foreign } from "../../shared/foreign";
import { DOM, type Target } from "./dom";
import { eventTarget } from "./event-target";
import { wordsOf } from "./words";

export type Handler = (event: Foreign) => unknown;

const listen =
  (method: "addEventListener" | "removeEventListener") =>
  (target: Target | EventTarget, types: string, handler: Handler) => {
    const targets: EventTarget[] = target instanceof EventTarget ? [target] : DOM.query(target);
    // A click follows a tap at once, and keyboards and screen readers make one too.
    for (const one of targets)
      for (const type of wordsOf(types)) one[method](type === "tap" ? "click" : type, handler);
  };

/** Events of the document; `types` are separated by blanks. */
export const domEvents = { on: listen("addEventListener"), detach: listen("removeEventListener") };

export const eventModule = { on: domEvents.on, detach: domEvents.detach, Target: eventTarget };
