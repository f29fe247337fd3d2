import { hasOwn } from "../../shared/values/objects";
import type { LifecycleEvents } from "./types";

type EventName = keyof LifecycleEvents;
type Handler<Name extends EventName> = (payload: LifecycleEvents[Name]) => void;

const noHandlers = (): { [Name in EventName]: Handler<Name>[] } => ({
  start: [],
  precheck: [],
  ready: [],
  determineTargetURL: [],
  setEvokeParam: [],
  evoke: [],
  evokeSuccess: [],
  beforeEvokeFail: [],
  evokeFail: [],
  beforeInstall: [],
  install: [],
  installSuccess: [],
  installFail: [],
});

export type Lifecycle = ReturnType<typeof createLifecycle>;

export function createLifecycle() {
  let handlers = noHandlers();
  let phase: "loaded" | "starting" | "initialised" = "loaded";

  return {
    /** Handlers are taken from now on. Those of an `init` that was blocked are gone, or each would run twice. */
    beginInit() {
      handlers = noHandlers();
      phase = "starting";
    },

    endInit({ isBlocked }: { isBlocked: boolean }) {
      phase = isBlocked ? "loaded" : "initialised";
    },

    on<Name extends EventName>(name: Name, handler: Handler<Name>) {
      if (phase === "loaded" || !hasOwn(handlers, name)) return;
      // A late "ready" handler gets no payload.
      if (phase === "initialised" && name === "ready") Reflect.apply(handler, undefined, []);
      else handlers[name].push(handler);
    },

    /** A handler that throws ends the event, and the error reaches the caller. */
    fire<Name extends EventName>(name: Name, payload: LifecycleEvents[Name]) {
      for (const handler of [...handlers[name]]) handler(payload);
    },
  };
}
