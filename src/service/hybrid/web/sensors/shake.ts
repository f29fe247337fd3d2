/*
 * Detects a shake by comparing the latest motion with a reference at timed checks. Motion events
 * only record values, and the first one starts the checks, which then reschedule themselves until
 * `stop`. After a shake the checks pause and the next motion becomes the new reference.
 */
import type {
  Hybrid,
  HybridCallback,
  ShakeOptions,
  Vector,
  WatchId,
} from "../../../../platform/contracts/hybrid";
import { watches } from "../watches";

const defaultSensitivity = 20;
const defaultIntervalMs = 150;
const defaultPauseMs = 3000;

export function shake(orvq: Hybrid) {
  const { addWatch, clearWatch } = watches(orvq);

  function watch(options: ShakeOptions | undefined, callback: HybridCallback) {
    const {
      sensitivity = defaultSensitivity,
      frequency: intervalMs = defaultIntervalMs,
      callbackDelay: pauseMs = defaultPauseMs,
    } = options || {};
    let timer: ReturnType<typeof setTimeout> | undefined;
    let reference: Vector | undefined;
    let latest: Vector | undefined;
    // Assigned apart from its declaration: without a sensor, `stop` runs before `motion.watch` has returned.
    let motionId: WatchId = 0;

    const check = () => {
      const isShaken = !!reference && !!latest && Math.abs(sum(latest) - sum(reference)) > sensitivity;
      // Scheduled before the callback runs, so that stopping the watch from the callback also
      // cancels this timer.
      timer = setTimeout(check, isShaken ? pauseMs : intervalMs);
      if (!isShaken) return;
      // Otherwise a device that merely rests in its new position would count as shaken again.
      reference = undefined;
      callback({});
    };
    motionId = orvq.motion.watch({}, (motion) => {
      if (motion.errorCode) {
        stop();
        callback(motion);
        return;
      }
      latest = motion.accelerationIncludingGravity;
      reference ||= latest;
      // `timer` stays set from here on, so later events start no second chain of checks.
      timer ||= setTimeout(check, intervalMs);
    });
    function stop() {
      clearTimeout(timer);
      orvq.motion.clearWatch(motionId);
    }
    // A motion id of 0 is passed on as it is, with nothing registered to stop.
    return motionId && addWatch(stop);
  }

  return { shake: { watch, watchByMotion: watch, clearWatch, clearMotionWatch: clearWatch } };
}

const sum = ({ x, y, z }: Vector) => x + y + z;
