/*
 * Turns the browser's motion and orientation events into plain objects for callbacks. One builder
 * makes both watches: it subscribes on the window and hands the matching unsubscribe step to
 * `keepWatch`. Where the browser lacks an event's constructor, that entry stays undefined.
 */
import type { Callback, Hybrid } from "../types";
import { watches } from "./watches";

/** How the device is moved and held, where the browser tells. */
export function motion(orvq: Hybrid) {
  const { keepWatch, clearWatch } = watches(orvq);

  const watchEvents = (type: string, read: (event: any) => object) => ({
    watch(_options: unknown, callback: Callback) {
      // Kept in a variable because `removeEventListener` needs the very function that was added.
      const tell = (event: Event) => callback(read(event));
      addEventListener(type, tell);
      return keepWatch(() => removeEventListener(type, tell));
    },
    clearWatch,
  });

  return {
    motion: window.DeviceMotionEvent && watchEvents("devicemotion", readMotion),
    orientation: window.DeviceOrientationEvent && watchEvents("deviceorientation", readOrientation),
  };
}

function readMotion({ acceleration: own, accelerationIncludingGravity }: DeviceMotionEvent) {
  let { x, y, z } = accelerationIncludingGravity || {};
  // One missing axis makes all three zero, so that 1, null, 3 reads as 0, 0, 0.
  if (x == null || y == null || z == null) x = y = z = 0;
  return {
    accelerationIncludingGravity: { x, y, z },
    // A device that can't tell its own motion from gravity is taken to lie flat.
    acceleration:
      typeof own?.x === "number"
        ? { x: own.x, y: own.y, z: own.z }
        : { x: 0.8 * x, y: 0.8 * y, z: 0.8 * (z - 9.81) },
  };
}

/**
 * Browsers may give null for an angle they can't tell; callers get 0 instead.
 */
const readOrientation = ({ alpha, beta, gamma, absolute }: DeviceOrientationEvent) => ({
  alpha: alpha || 0,
  beta: beta || 0,
  gamma: gamma || 0,
  absolute: !!absolute,
});
