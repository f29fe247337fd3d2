import type { Foreign } from "../../../shared/foreign";
import { pageConfig } from "./page-config";
import type { MallEvents, MallState } from "./state";

/** Lets page modules wait for a widget that another one makes. */
export function createInstanceRegistry(state: MallState, events: MallEvents) {
  const isRegistered: Record<string, boolean> = {};
  pageConfig().globalInstanceStatus = isRegistered;
  return {
    instanceHandler(name: string, instance: unknown) {
      isRegistered[name] = true;
      state.instance[name] = instance;
      events.fire(`${name}:ready`);
    },
    whenInstanceReady(name: string, callback: (instance: Foreign) => void) {
      const handOver = () => callback(state.instance[name]);
      if (isRegistered[name]) handOver();
      else events.on(`${name}:ready`, handOver);
    },
  };
}
