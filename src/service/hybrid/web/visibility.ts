import type { Hybrid } from "../types";
import { answer } from "./answer";
import { vendorName } from "./vendor-name";

type Told = (state: string) => void;

export function visibility({ _store }: Hybrid) {
  const state = vendorName(document, "visibilityState") as "visibilityState" | undefined;
  if (!state) return;
  const event = state.toLowerCase().replace("state", "change");
  const id = "visibility";
  const stop = () => document.removeEventListener(event, _store.get(id));

  return {
    visibility: {
      getState: (callback: Told) => callback(document[state]),
      /** There is one watch; a new one takes its place. */
      watch(callback: Told) {
        stop();
        const tell = () => callback(document[state]);
        document.addEventListener(event, tell);
        return _store.set(id, tell);
      },
      clearWatch(...args: unknown[]) {
        stop();
        answer(args.pop());
      },
    },
  };
}
