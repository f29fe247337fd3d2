import { createEmitter } from "../../../shared/async/emitter";
import { watchVisibility } from "../../../shared/departure";
import { caught, debug } from "./log";
import type { ApmRecord } from "./records";
import type { ModuleStates } from "./sampling";

interface Events {
  page_before_unload: [];
  page_on_hide: [];
  page_on_pause: [];
  page_on_resume: [];
  /** Cloud control has responded, has failed or is off. */
  send_on_ready: [];
  send_after_ready: [];
  after_sampling: [states: ModuleStates];
  sdk_on_init: [];
  /** A record is about to be queued; listeners may amend it. */
  report: [record: ApmRecord];
}

export type Bus = ReturnType<typeof createBus>;

export function createBus() {
  const { on, emit } = createEmitter<Events>();
  return {
    emit,
    on<Name extends keyof Events>(name: Name, listener: (...args: Events[Name]) => void) {
      on(name, (...args) => caught(() => listener(...args)));
    },
  };
}

/** Turns the page's comings and goings into events of the bus. */
export function watchLifecycle({ emit }: Bus) {
  window.addEventListener("beforeunload", () => emit("page_before_unload"), { once: true });
  window.addEventListener("pagehide", () => emit("page_on_hide"));
  watchVisibility((isVisible) => emit(isVisible ? "page_on_resume" : "page_on_pause"));
  debug("生命周期事件注册成功");
}
