/*
 * Offers the browser's geolocation with one callback for both positions and errors; without
 * geolocation, setup returns nothing.
 */
import type { Callback, Hybrid } from "../types";
import { answer } from "./answer";
import { watches } from "./watches";

export function position(orvq: Hybrid) {
  const { geolocation } = navigator;
  if (!geolocation) return;
  const { keepWatch, clearWatch } = watches(orvq);

  // Both methods take the same arguments, but only `watchPosition` returns an id, hence the
  // generic return type. The caller's options override the timeout of 1000 ms.
  const ask =
    <Method extends "getCurrentPosition" | "watchPosition">(method: Method) =>
    (options?: PositionOptions, callback?: Callback) =>
      geolocation[method](
        (found) => answer(callback, found?.coords ? found : { errorCode: 3, errorMessage: "获取gps错误" }),
        ({ message }) => answer(callback, { errorCode: 3, errorMessage: message }),
        Object.assign({ timeout: 1000 }, options),
      ) as ReturnType<Geolocation[Method]>;

  return {
    geolocation: {
      getCurrentPosition: ask("getCurrentPosition"),
      watchPosition(options?: PositionOptions, callback?: Callback) {
        // The browser's own id stays in this closure; the caller gets what `keepWatch` returns.
        const id = ask("watchPosition")(options, callback);
        return keepWatch(() => geolocation.clearWatch(id));
      },
      clearWatch,
    },
  };
}
