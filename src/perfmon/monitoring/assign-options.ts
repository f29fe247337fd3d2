import { asRecord } from "../../shared/values/objects";

/** Makes each option a member. One that happens to be named like a method, such as `report: true`, must not disable it. */
export function assignOptions(reporter: object, options: object) {
  const methods: object = Object.getPrototypeOf(reporter);
  for (const [name, value] of Object.entries(options)) {
    if (!(name in methods) || typeof value === "function") asRecord(reporter)[name] = value;
  }
}
