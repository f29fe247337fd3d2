/** Named values, in the order in which they are sent. */
export type LogRecord = Record<string, unknown>;

/** Zero and false count as set. */
export const isSet = (value: unknown) => value !== "" && value !== null && value !== undefined;

export function withoutEmpty(record: LogRecord) {
  const rest: LogRecord = {};
  for (const [name, value] of Object.entries(record)) if (isSet(value)) rest[name] = value;
  return rest;
}
