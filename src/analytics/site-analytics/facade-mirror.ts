import { attempt } from "../../shared/guarded";
import { isPlainObject } from "../../shared/values/objects";
import { bindLinks, isSameSelection } from "./link-binder";
import { addGlobalProperties, callSdk, clean } from "./queue";
import type { Facade, MirroredOperations } from "./vantri";

/** Pages often leave in the callback. Without beacons, the record needs longer to get away. */
const callbackDelayMs = () => (typeof navigator.sendBeacon === "function" ? 100 : 200);

const linkSelections: unknown[] = [];
let formCallCount = 0;

/** Mirrors the calls of `vantri` into the SDK's queue: of the facade that is there, and of each one assigned later. */
export function mirrorFacade(isStub: boolean, isDebug: boolean) {
  const wrapped = new WeakSet<Facade>();

  function wrap(facade: Facade | undefined, isStub: boolean) {
    // Pages write `vantri = window.vantri || []`.
    if (!facade || wrapped.has(facade)) return;
    wrapped.add(facade);
    for (const [name, operation] of Object.entries(mirrorsOf(facade, isStub))) {
      Object.defineProperty(facade, name, {
        configurable: true,
        enumerable: true,
        get: () => operation,
        set: () => isDebug && console.log(`[vantri2statora] vantri.${name} can't be replaced`),
      });
    }
  }

  let current = window.vantri;
  wrap(current, isStub);
  // After `var vantri` this can't be redefined; the facade that is there is mirrored all the same.
  Reflect.defineProperty(window, "vantri", {
    configurable: true,
    get: () => current,
    set(facade: Facade) {
      attempt(() => wrap(facade, false));
      current = facade;
    },
  });
}

function mirrorsOf(facade: Facade, isStub: boolean): MirroredOperations {
  const { register, track, track_forms } = facade;
  /** The facade's own operation. If it fails, the call is mirrored all the same. */
  const callOwn = <Args extends unknown[]>(own: ((...args: Args) => unknown) | undefined, ...args: Args) =>
    attempt(() => own?.apply(facade, args), console.error);

  return {
    register(properties) {
      const result = callOwn(register, clean(properties));
      if (isPlainObject(properties)) addGlobalProperties(properties);
      return result;
    },

    track(event, given, callback, options) {
      const own = clean(given);
      const properties = isStub ? own : { ...(isPlainObject(own) && own), trigger_by_vt2st: "Y" };
      if (isStub && typeof callback === "function") setTimeout(callback, callbackDelayMs());
      const result = isStub ? undefined : callOwn(track, event, properties, callback, options);
      callSdk("record", event, "CLK", properties, "POST");
      return result;
    },

    track_links(selectors, eventName, properties, options) {
      bindLinks({ selectors, eventName, properties, options });
      if (linkSelections.some((known) => isSameSelection(known, selectors))) {
        callSdk(
          "record",
          "track_links_call_stat",
          "OTHER",
          { selectors, vantri_event_name: eventName },
          "POST",
        );
      } else linkSelections.push(selectors);
    },

    track_forms(selectors, eventName, properties, callback, timeout) {
      const rt = callOwn(track_forms, selectors, eventName, properties, callback, timeout);
      const call = {
        selectors,
        vantri_event_name: eventName,
        properties: attempt(() => JSON.stringify(properties)),
        callback: typeof callback === "function" ? String(callback) : "noop",
        timeout,
        rt,
        track_forms_count: formCallCount++,
      };
      callSdk("record", "track_forms_call_stat", "OTHER", call, "POST");
      return rt;
    },
  };
}
