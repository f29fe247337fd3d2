import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

const names = [
  "chromium",
  "chromium-browser",
  "google-chrome",
  "google-chrome-stable",
  "chrome",
  "chrome.exe",
];

const defaultPaths = [
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "/Applications/Chromium.app/Contents/MacOS/Chromium",
  "C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe",
  "C:\\Program Files (x86)\\Google\\Chrome\\Application\\chrome.exe",
  "/snap/bin/chromium",
];

/** The Chromium to test with: the one that CHROMIUM names, else one on the path, else one in a default place. */
export function findBrowser() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM) return existsSync(CHROMIUM) ? CHROMIUM : undefined;
  return findProgram(names) ?? defaultPaths.find((file) => existsSync(file));
}

/** Chromium without its user interface, where that is installed too: a page costs it half as much. */
export function findLightBrowser() {
  return (
    (!process.env.CHROMIUM && findProgram(["chromium-headless-shell", "chrome-headless-shell"])) ||
    findBrowser()
  );
}

/** The first program on the path that has one of these names. */
export function findProgram(programNames) {
  const folders = (process.env.PATH ?? "").split(delimiter);
  return folders
    .flatMap((folder) => programNames.map((name) => join(folder, name)))
    .find((file) => existsSync(file));
}
