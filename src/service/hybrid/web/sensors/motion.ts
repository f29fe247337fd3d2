import type { Hybrid, HybridCallback } from "../../../../platform/contracts/hybrid";
import { watches } from "../watches";

/** In m/s². */
const gravity = 9.81;
/** Gravity is estimated as this share of (0, 0, `gravity`), plus the rest of the measured value. */
const gravityWeight = 0.8;

/** How the device is moved and held, where the browser reports it. */
export function motion(orvq: Hybrid) {
  const { addWatch, clearWatch } = watches(orvq);

  const watchEvents = <Type extends keyof WindowEventMap>(
    type: Type,
    read: (event: WindowEventMap[Type]) => object,
  ) => ({
    watch(_options: unknown, callback: HybridCallback<object>) {
      const listener = (event: WindowEventMap[Type]) => callback(read(event));
      addEventListener(type, listener);
      return addWatch(() => removeEventListener(type, listener));
    },
    clearWatch,
  });

  return {
    motion: window.DeviceMotionEvent && watchEvents("devicemotion", readMotion),
    orientation: window.DeviceOrientationEvent && watchEvents("deviceorientation", readOrientation),
  };
}

function readMotion({ acceleration, accelerationIncludingGravity }: DeviceMotionEvent) {
  let { x, y, z } = accelerationIncludingGravity || {};
  if (x == null || y == null || z == null) x = y = z = 0;
  return {
    accelerationIncludingGravity: { x, y, z },
    // A device that can't separate its own motion from gravity is taken to lie flat.
    acceleration:
      typeof acceleration?.x === "number"
        ? { x: acceleration.x, y: acceleration.y, z: acceleration.z }
        : { x: gravityWeight * x, y: gravityWeight * y, z: gravityWeight * (z - gravity) },
  };
}

const readOrientation = ({ alpha, beta, gamma, absolute }: DeviceOrientationEvent) => ({
  alpha: alpha || 0,
  beta: beta || 0,
  gamma: gamma || 0,
  absolute: !!absolute,
});
