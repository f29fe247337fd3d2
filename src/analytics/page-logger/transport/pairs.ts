import { encodeText } from "../../../shared/values/text-encoding";

/** `a=1`, the value URI-encoded. */
export const pair = (name: string, value: unknown) => `${name}=${encodeText(value ?? "")}`;

export const pairs = (values: Record<string, unknown>) =>
  Object.keys(values)
    .map((name) => pair(name, values[name]))
    .join("&");
