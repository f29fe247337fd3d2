import type { RecordArguments } from "../../../platform/contracts/logger";
import { callLogger } from "../../../platform/logger";
import { whenIdle } from "../../../shared/async/idle";

const maxHeldBodies = 501;

/** Hands records to the page logger `tallyx`, and holds them while the browser is offline. */
export function createOutbox() {
  const held: string[] = [];
  return {
    send(body: string) {
      const { tallyx } = window;
      const record: RecordArguments = ["/vuz.1.1", "EXP", body, window.VUZ_DISABLE_POST ? "GET" : "POST"];
      // In the group's apps the logger passes records to the app, which has a store of its own.
      const hasAppLog = navigator.userAgent.includes("Breezel") && typeof tallyx?.record === "function";
      if (navigator.onLine === false && !hasAppLog) {
        if (held.push(body) > maxHeldBodies) held.shift();
      } else if (typeof tallyx?.record === "function") tallyx.record(...record);
      else callLogger("record", ...record);
    },
    /** Sends what was held, if the browser is online again. */
    release(send: (body: string) => void) {
      if (navigator.onLine) for (const body of held.splice(0)) whenIdle(() => send(body));
    },
  };
}
