import { cleanField } from "../../../shared/reporting/credential-removal";
import type { UnknownRecord } from "../../../shared/values/objects";
import { withoutSecretPairs } from "../../common/pairs";

/** These fields hold further pairs. */
const joinedFields = ["gokey", "args"];

/** Fields to leave alone, by the form of their record. */
const exceptions: [form: RegExp, field: string][] = [
  // The service centre's action logger and the code tracker number their sessions with a token, which opens nothing.
  [/^actiontype=/, "token"],
  [/^msg=.*&client=\w+&token=/, "token"],
  // The entries of the code tracker and the experience SDK are clean already, and in a form of their own.
  [/^msg=.*&client=\w+&token=/, "msg"],
  [/^msg=.*&sdk_version=/, "msg"],
];

function cleanPairs(text: string) {
  const kept = exceptions.filter(([form]) => form.test(text)).map(([, field]) => field);
  return withoutSecretPairs(text, kept);
}

/** A log without credentials, as it may leave the page: over the network or through the app. */
export function cleanLog<Log extends object | string>(log: Log): Log;
export function cleanLog(log: object | string) {
  if (typeof log === "string") return cleanPairs(log);
  const clean: UnknownRecord = {};
  for (const [name, value] of Object.entries(log)) {
    const isJoined = joinedFields.includes(name) && typeof value === "string";
    clean[name] = isJoined ? cleanPairs(value) : cleanField(name, value);
  }
  return clean;
}
