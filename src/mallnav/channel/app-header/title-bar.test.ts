/*
 * Stubs a loader that just reports failure, then imports the module and looks for the hiding rule.
 */
import { expect, test, vi } from "vitest";

test("a browser hides the header's back button also where the bridge library got lost", async () => {
  vi.stubGlobal("require", (_ids: string[], _onLoaded: () => void, onFailed?: () => void) => onFailed?.());
  await import("./title-bar");
  expect(document.head.textContent).toContain(".J_hideHeader_gobackBtn{display:none!important}");
});
