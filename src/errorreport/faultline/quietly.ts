/** A developer who adds this to a page's address sees all records, sent without sampling. */
export const isDebug = () => location.href.includes("fwlz_debug");

/** Writes to the console; pages may have replaced it. */
export function say(how: "log" | "warn" | "error", ...texts: unknown[]) {
  try {
    console[how](...texts);
  } catch {
    // not worth an error of the page
  }
}

/** Tells a developer in debug mode what is wrong with a call; true when anything is. */
export function complain(...texts: unknown[]) {
  for (const text of texts) if (text && isDebug()) say("error", text);
  return texts.some(Boolean);
}

/** Runs a step of the reporter. Its failure is never the page's; only a developer in debug mode sees it. */
export function quietly<Result>(step: () => Result): Result | undefined {
  try {
    return step();
  } catch (error) {
    complain(error);
    return undefined;
  }
}
