const maxLength = 2000;
const headLength = 997;
const tailLength = 1000;

/** A stack's frames in one line, with "^" between them and "..." where some are missing. */
export function shapeStack(stack: unknown) {
  if (typeof stack !== "string") return "";
  const frames = stack
    .split("\n")
    .slice(1)
    .map((line) => line.replace(/^\s*at\s+/, ""))
    .filter(Boolean);
  if (frames.join("^").length <= maxLength) return frames.join("^");
  while (frames.length > 1 && frames.join("^").length > maxLength)
    frames.splice(frames.length === 2 ? -1 : -2);
  const last = frames.pop() ?? "";
  if (frames.length) return [...frames, "...", last].join("^");
  return `${last.length > maxLength ? `${last.slice(0, headLength)}...${last.slice(-tailLength)}` : last}^...`;
}
