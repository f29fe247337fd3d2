import { encodeText } from "../../shared/text-encoding";

/** `a=1&b=2`, values URI-encoded. */
export const pairs = (values: Record<string, unknown>) =>
  Object.keys(values)
    .map((key) => `${key}=${encodeText(values[key] ?? "")}`)
    .join("&");
