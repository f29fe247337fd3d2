import { attempt } from "../guarded";

/** The value of a JSON string; undefined when it is none. */
export const parseJson = (json: unknown): unknown => attempt(() => JSON.parse(json as string));

/** A deep copy of plain data. */
export function cloneJson<Data>(data: Data): Data {
  const json = JSON.stringify(data);
  return json && JSON.parse(json);
}
