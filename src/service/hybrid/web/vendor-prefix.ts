import { asRecord } from "../../../shared/values/objects";

/** The name under which a browser has a feature: the standard one, or that with a vendor's prefix. */
export const prefixedName = (owner: object, name: string) =>
  ["", "moz", "ms", "webkit"]
    .map((prefix) => prefix + (prefix ? name.charAt(0).toUpperCase() + name.slice(1) : name))
    .find((candidate) => candidate in owner);

/** The feature itself; undefined where the browser lacks it. */
export const prefixedFeature = (owner: object, name: string) =>
  asRecord(owner)[prefixedName(owner, name) ?? name];
