import { frameLines, readText } from "../../shared/reporting/error-events";

/**
 * How browsers write a frame; the group is its script's URL. Each finds an end wherever it has found a beginning: one
 * that tried every beginning would hold up the page at a long line.
 */
const frameForms = [
  /^at [\s\S]*?\(((?:file|https?|blob|chrome-extension|native|eval|<anonymous>)[\s\S]*?)(?::\d+){0,2}\)?$/i,
  /(?:^|@)((?:file|https?|blob|chrome|resource|\[native)[\s\S]*?)(?::\d+){0,2}$/i,
  /^at (?:(?:\[object object\])?\S+ )?\(?((?:file|https?|blob|ms-appx):[\s\S]*?)(?::\d+){1,2}\)?$/i,
];
const maxPartLength = 4096;

function scriptUrlIn(line: string) {
  const frame = line.trim();
  for (const form of frameForms) {
    const url = form.exec(frame)?.[1];
    if (url) return url;
  }
  return undefined;
}

/** A stack in three fields: a legend that gives each script a short token, and the frames with those tokens. */
export function stackDigest(error: unknown) {
  const tokens = new Map<string, string>();
  const stack = readText(error, "stack");
  const lines = stack.split("\n").map((line, index) => {
    const url = scriptUrlIn(line);
    if (!url) return line;
    const token = tokens.get(url) ?? `#${index}#`;
    tokens.set(url, token);
    return line.replace(url, token);
  });
  const frames = lines.slice(lines.length - frameLines(stack).length);
  const takePart = () => {
    let part = "";
    while (frames.length && part.length + frames[0]!.length < maxPartLength) part += `${frames.shift()}\n`;
    return part;
  };
  return { c1: [...tokens].map((entry) => entry.join("@")).join(";"), c2: takePart(), c3: takePart() };
}
