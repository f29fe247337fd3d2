import { detect, type Facet } from "../../../loader/api";

/** The detector's names for a browser of which it knows only the engine, or the system under it. */
const broadNames = ["chrome", "android_webkit", "safari"];

/** Each one's user agent also has the tokens of some below it, so the first that matches counts. */
const browsers: [name: string, pattern: RegExp][] = [
  ["edge", /\bedg(?:a|ios)?\/([\d.]+)/i],
  ["opera", /\bop(?:r|t|ios)\/([\d.]+)/i],
  ["samsung", /\bsamsungbrowser\/([\d.]+)/i],
  ["ff", /\bfxios\/([\d.]+)/i],
  ["chrome", /\b(?:chrome|crios)\/([\d.]+)/i],
];

/** System, engine, browser and device: "ios/17.5|webkit/605.1.15|safari/17.5|iphone/-1" */
export function describeClient(ua = navigator.userAgent) {
  const { os, engine, browser, device } = detect({ ua });
  const parts = [os, engine, nameBrowser(browser, ua), { name: device.name, version: "" }];
  return parts.map(({ name, version }) => `${name}/${version || -1}`).join("|");
}

function nameBrowser(detected: Facet, ua: string): Facet {
  if (!broadNames.includes(detected.name)) return detected;
  for (const [name, pattern] of browsers) {
    const version = pattern.exec(ua)?.[1];
    if (version) return { name, version };
  }
  return detected;
}
