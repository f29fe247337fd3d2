import { createEmitter } from "../../shared/async/emitter";
import { reporting } from "../common/errors";
import type { AttemptEvent, BusinessEvent, EvokeContext, PluginEvents, PluginOn } from "../types";

type Handlers = { [Name in keyof PluginEvents]?: ((argument: PluginEvents[Name]) => unknown)[] };

export type Events = ReturnType<typeof createEvents>;

export const businessEvents: BusinessEvent[] = [
  "ready",
  "evoke",
  "evokeSuccess",
  "beforeEvokeFail",
  "evokeFail",
];

/** An error in one of these ends the call that is being handled. Any other handler fails by itself. */
const eventsOfCall: (keyof PluginEvents)[] = ["setEvokeParam", "evoke"];

/** The events of rules and plugins, and those of the page. */
export function createEvents() {
  const handlers: Handlers = Object.create(null);
  const business = createEmitter<Record<BusinessEvent, []>>();

  const on: PluginOn = (name, handler) => {
    if (typeof handler !== "function") return;
    handlers[name] ??= [];
    handlers[name].push(handler);
  };

  function fire<Name extends keyof PluginEvents>(name: Name, argument: PluginEvents[Name]) {
    for (const handler of handlers[name] ?? []) {
      if (eventsOfCall.includes(name)) handler(argument);
      else reporting(name, () => handler(argument));
    }
  }

  return {
    on,
    fire,
    business,
    has: (name: keyof PluginEvents) => !!handlers[name],
    /** To the plugins, then to the page. */
    announce(name: AttemptEvent, context: EvokeContext) {
      fire(name, context);
      business.emit(name);
    },
    determineTargetUrl: (url: string) =>
      (handlers.determineTargetURL ?? []).reduce((soFar, handler) => String(handler(soFar) ?? soFar), url),
  };
}
