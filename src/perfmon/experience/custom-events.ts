/*
 * Turns the loose arguments of a custom event into an "event" entry with the fields `p1` to `p5`.
 * Arguments it refuses lead to a console warning and no entry.
 */
import { isObject, type UnknownRecord } from "../../shared/values/objects";
import type { ExperienceSdk } from "./core/contract";
import { logQuietly } from "./core/sdk";

/** Category, action, label and type, as far as they are needed, and last an object with further fields. */
export type EventLogger = (...args: unknown[]) => void;

const positions = ["ec", "ea", "el", "et"];
const warn = (message: string) => console.warn("[VUZ tracker-plugin-event]", message);

/** Makes `VUZPluginEvent`. */
export const createEventLogger =
  (sdk: ExperienceSdk): EventLogger =>
  (...args) => {
    if (!args.length) return warn("At lease one augument");
    if (args.slice(1, -1).some(isObject)) return warn("Only the last argument can be object type");
    logQuietly(sdk, "event", () => {
      const fields: UnknownRecord = {};
      positions.forEach((name, index) => {
        const value = args[index];
        if (typeof value === "string" || typeof value === "number") fields[name] = value;
      });
      const last = args[args.length - 1];
      if (isObject(last)) Object.assign(fields, last);
      // `("nav", "open", { xpath: "/a", n: 1 })` gives `n` 1, `p1` "nav", `p2` "open", `p4` "CLK"
      // and `p5` "/a"; `p3` is undefined and isn't sent. A field in the object overrides the
      // argument in its position.
      const { ec, ea, el, et = "CLK", xpath, ...further } = fields;
      return { ...further, p1: ec, p2: ea, p3: el, p4: et, p5: xpath };
    });
  };
