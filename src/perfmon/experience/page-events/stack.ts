/*
 * Strips the "at" from each frame, joins the frames, and drops or cuts some if the result is too
 * long.
 */
import { frameLines } from "../../../shared/reporting/error-events";

const maxLength = 2000;
const headLength = 997;
const tailLength = 1000;

/** A stack's frames in one line, with "^" between them and "..." where some are missing. */
export function shapeStack(stack: unknown) {
  if (typeof stack !== "string") return "";
  const frames = frameLines(stack)
    .map((line) => line.replace(/^\s*at\s+/, ""))
    .filter(Boolean);
  const joined = frames.join("^");
  let { length } = joined;
  if (length <= maxLength) return joined;
  // Five frames of 600 join to 3004; dropping two, each with its "^", leaves 1802. Subtracting
  // saves joining again on every round.
  while (frames.length > 1 && length > maxLength)
    for (const dropped of frames.splice(frames.length === 2 ? -1 : -2)) length -= dropped.length + 1;
  const last = frames.pop() ?? "";
  if (frames.length) return [...frames, "...", last].join("^");
  return `${last.length > maxLength ? `${last.slice(0, headLength)}...${last.slice(-tailLength)}` : last}^...`;
}
