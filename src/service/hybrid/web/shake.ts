/*
 * Watches motion events for shakes, judging them at intervals rather than as they arrive. Each
 * event stores the latest vector, and `check` compares it with the first one since the last shake.
 */
import type { Callback, Hybrid } from "../types";
import { watches } from "./watches";

interface ShakeOptions {
  sensitivity?: number;
  /** Milliseconds between two looks at the motion. */
  frequency?: number;
  /** Milliseconds after a shake in which no other counts. */
  callbackDelay?: number;
}

type Vector = { x: number; y: number; z: number };

export function shake(orvq: Hybrid) {
  const { keepWatch, clearWatch } = watches(orvq);

  function watch(options: ShakeOptions | undefined, callback: Callback) {
    const { sensitivity = 20, frequency = 150, callbackDelay = 3000 } = options || {};
    let timer: ReturnType<typeof setTimeout> | undefined;
    let first: Vector | undefined;
    // Needs no starting value, since `check` is scheduled only after a motion has set it.
    let latest: Vector;
    let motionId = 0;

    const check = () => {
      // From 0, 0, 0 to 9, 9, 9 gives 27, a shake at the default of 20.
      const moved = first ? latest.x - first.x + latest.y - first.y + latest.z - first.z : 0;
      const isShaken = Math.abs(moved) > sensitivity;
      // Set before the callback, so that ending the watch there cancels it too.
      timer = setTimeout(check, isShaken ? callbackDelay : frequency);
      if (!isShaken) return;
      first = undefined;
      callback({});
    };
    motionId = orvq.motion.watch({}, (motion: any) => {
      // An error ends the watch before the caller hears of it.
      if (motion.errorCode) {
        end();
        callback(motion);
        return;
      }
      latest = motion.accelerationIncludingGravity;
      first ||= latest;
      timer ||= setTimeout(check, frequency);
    });
    function end() {
      clearTimeout(timer);
      orvq.motion.clearWatch(motionId);
    }
    return motionId && keepWatch(end);
  }

  return { shake: { watch, watchByMotion: watch, clearWatch, clearMotionWatch: clearWatch } };
}
