// What is left of the framework's other core modules.
import { DOM, type Target } from "./dom";
import { eventTarget } from "./event-target";

/** A base class: attributes and events. */
export class Base {
  on = eventTarget.on;
  detach = eventTarget.detach;
  fire = eventTarget.fire;

  constructor(private attributes: Record<string, unknown> = {}) {}

  get(name: string) {
    return this.attributes[name];
  }
  set(name: string, value: unknown) {
    this.attributes[name] = value;
  }
}

/** Moves elements to the given styles, by a CSS transition. */
export function Anim(target: Target, styles: Record<string, string>, seconds = 1) {
  return {
    run() {
      for (const { style } of DOM.query(target))
        Object.assign(style, { transition: `all ${seconds}s` }, styles);
    },
  };
}
