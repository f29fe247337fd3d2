/*
 * Checks that both helpers that focus an input give it a font of at least 16 pixels, since Safari
 * on iPhones zooms in on smaller fields.
 */
import { expect, test } from "vitest";
import AppAlertDetector from "../download/mods/alert-detector";
import { copyText } from "./copy-text";

test.each([
  ["copying", () => copyText("Text")],
  ["waiting for the system's question", () => new AppAlertDetector(() => {})],
])("%s focuses a field that iPhones don't zoom in on", (_, begin) => {
  begin();
  const field = document.activeElement!;
  expect(field.tagName).toBe("INPUT");
  expect(Number.parseFloat(getComputedStyle(field).fontSize)).toBeGreaterThanOrEqual(16);
});
