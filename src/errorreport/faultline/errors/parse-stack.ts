import { readText } from "../../../shared/reporting/error-events";

interface StackFrame {
  /** The function and its script, in the browser's own words. */
  at: string;
  line: number;
  col: number;
}

const maxFrames = 20;

/** Where an error was thrown, innermost call first. Anything can be thrown; without a stack there are no frames. */
export function parseStack(error: unknown) {
  const stack: StackFrame[] = [];
  for (const line of readText(error, "stack").split("\n")) {
    const position = /:(\d+):(\d+)\)?$/.exec(line);
    // Chromium begins a frame with "at"; others put "@" between function and script. Other lines are the message.
    if (position && stack.length < maxFrames && /^ *at |@/.test(line)) {
      const at = line.slice(0, position.index).trim();
      stack.push({ at, line: Number(position[1]), col: Number(position[2]) });
    }
  }
  return { stack };
}
