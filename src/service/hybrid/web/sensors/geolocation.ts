/*
 * Answers position requests from the browser's sensor through a single callback. Both operations
 * share one set of browser arguments, and a watch registers how to end it with `addWatch`. Where
 * the browser has no geolocation, setup returns nothing.
 */
import type { Hybrid, HybridCallback } from "../../../../platform/contracts/hybrid";
import { errorCodes } from "../../error-codes";
import { respond } from "../calls";
import { watches } from "../watches";

const defaultTimeoutMs = 1000;

export function geolocation(orvq: Hybrid) {
  const sensor = navigator.geolocation;
  if (!sensor) return;
  const { addWatch, clearWatch } = watches(orvq);

  return {
    geolocation: {
      getCurrentPosition(options?: PositionOptions, callback?: HybridCallback) {
        sensor.getCurrentPosition(...browserArguments(options, callback));
      },
      watchPosition(options?: PositionOptions, callback?: HybridCallback) {
        const id = sensor.watchPosition(...browserArguments(options, callback));
        // Ties the browser's id to the layer's watch, so the caller never handles it.
        return addWatch(() => sensor.clearWatch(id));
      },
      clearWatch,
    },
  };
}

/**
 * A position without `coords` is treated as a failure. Options are copied over the default into a
 * new object, so a timeout of 5000 replaces 1000 and the caller's object stays unchanged.
 */
function browserArguments(
  options?: PositionOptions,
  callback?: HybridCallback,
): Parameters<Geolocation["watchPosition"]> {
  const fail = (errorMessage: string) => respond(callback, { errorCode: errorCodes.failed, errorMessage });
  return [
    (position) => (position?.coords ? respond(callback, position) : fail("获取gps错误")),
    ({ message }) => fail(message),
    Object.assign({ timeout: defaultTimeoutMs }, options),
  ];
}
