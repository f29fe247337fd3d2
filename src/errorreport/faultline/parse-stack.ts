interface Frame {
  /** The call and its script, in the browser's own words. */
  at: string;
  line: number;
  col: number;
}

const mostFrames = 20;

/** Where an error was thrown, innermost call first. Anything can be thrown; without a stack there are no frames. */
export function parseStack(error: any) {
  const { stack: text } = error || {};
  const stack: Frame[] = [];
  for (const line of String(text).split("\n")) {
    const place = /:(\d+):(\d+)\)?$/.exec(line);
    // Chromium begins a frame with "at", others part call and script by "@". Other lines belong to the message.
    const isFrame = place && stack.length < mostFrames && /^ *at |@/.test(line);
    if (isFrame) stack.push({ at: line.slice(0, place.index).trim(), line: +place[1]!, col: +place[2]! });
  }
  return { stack };
}
