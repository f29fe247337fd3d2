import type { UnknownRecord } from "../../../../shared/values/objects";

/** A copy without the members that are undefined. */
export function definedMembers(values: UnknownRecord) {
  const defined: UnknownRecord = {};
  for (const [key, value] of Object.entries(values)) if (value !== undefined) defined[key] = value;
  return defined;
}

export const warnDeprecated = (advice: string) => console.warn(`VoduPathlo deprecated：${advice}`);
