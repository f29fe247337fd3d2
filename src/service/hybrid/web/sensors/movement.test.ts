/*
 * Feeds made-up motion events to the window and checks what the motion and shake watches report.
 */
import { expect, test, vi } from "vitest";
import { openLayer } from "../../layer-for-tests";

/**
 * Without the second argument `acceleration` is undefined, which makes the layer estimate it.
 */
const move = (including: object, acceleration?: object) =>
  dispatchEvent(
    Object.assign(new Event("devicemotion"), { accelerationIncludingGravity: including, acceleration }),
  );

test("motion is reported with and without gravity", () => {
  const { motion } = openLayer();
  const onResult = vi.fn();
  const id = motion.watch({}, onResult);
  move({ x: 1, y: 2, z: 9.81 }, { x: 0.5, y: 0, z: 0 });
  // The estimate is 0.8 × 1, 0.8 × 2 and 0.8 × (9.81 − 9.81).
  move({ x: 1, y: 2, z: 9.81 });
  move({ x: 1, y: null, z: 3 }, { x: 0, y: 0, z: 0 });
  motion.clearWatch(id);
  // Sent after the watch is cleared, so it must not add a fourth call.
  move({ x: 5, y: 5, z: 5 });
  const including = { x: 1, y: 2, z: 9.81 };
  expect(onResult.mock.calls).toEqual([
    [{ accelerationIncludingGravity: including, acceleration: { x: 0.5, y: 0, z: 0 } }],
    [{ accelerationIncludingGravity: including, acceleration: { x: 0.8, y: 1.6, z: 0 } }],
    [{ accelerationIncludingGravity: { x: 0, y: 0, z: 0 }, acceleration: { x: 0, y: 0, z: 0 } }],
  ]);
});

test("a shake counts once, then again after a while", () => {
  vi.useFakeTimers();
  const { shake } = openLayer();
  const onResult = vi.fn();
  const id = shake.watch({}, onResult);
  // The sums of the axes are 0 and 27, and their difference exceeds the default sensitivity of 20.
  const shakeOnce = () => {
    move({ x: 0, y: 0, z: 0 });
    move({ x: 9, y: 9, z: 9 });
  };
  shakeOnce();
  vi.advanceTimersByTime(150);
  expect(onResult.mock.calls).toEqual([[{}]]);
  // Falls within the 3000 ms pause, so it is recorded but not judged until the pause ends.
  shakeOnce();
  vi.advanceTimersByTime(2999);
  expect(onResult).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(1);
  expect(onResult).toHaveBeenCalledTimes(2);
  shake.clearWatch(id);
  shakeOnce();
  vi.advanceTimersByTime(9000);
  expect(onResult).toHaveBeenCalledTimes(2);
});
