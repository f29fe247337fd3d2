/*
 * Checks which quality ends up in an image's URL for a given network status, and how the item
 * around it behaves meanwhile. A stubbed bridge supplies the status, and a replaced `src` setter
 * plays a request that fails at once.
 */
import { expect, test, vi } from "vitest";
import { imageHost } from "../../shared/settings/images";
import { div, lazyImage } from "../kit";
import { makeApp } from "../page-for-tests";
import { imageModule } from "./image-module";

// An answer after 1500 ms is still within the module's wait of 3000 ms. The infinite delay is a
// bridge that never answers, which must lead to the normal quality.
test.each([
  ["true", 0, /q50/i],
  ["true", 1500, /q50/i],
  ["false", 0, /q90/i],
  ["true", Number.POSITIVE_INFINITY, /q90/i],
])(
  "with the weak-network status %s after %d ms the quality is %s; an image keeps its room while it loads, and counts as loaded if it fails",
  async (WeakNetStatus, delayMs, quality) => {
    makeApp();
    const call = vi.fn((_plugin, _method, _params, onSuccess) => {
      if (Number.isFinite(delayMs)) setTimeout(onSuccess, delayMs, { WeakNetStatus });
    });
    vi.stubGlobal("Breezel", { isAvailable: true, call });
    const image = lazyImage(`//${imageHost}/desc/a.jpg`);
    image.style.cssText = "display: block; height: 300px";
    const item = div("item unloaded", image);
    const heights: number[] = [];
    // Holds the request back: only its URL matters.
    const setUrl = vi.spyOn(image, "src", "set").mockImplementation(() => {
      // The image collapses as its request starts, so the 300 measured next can come only from the
      // item's minimum height.
      image.style.height = "0";
      heights.push(item.offsetHeight);
      image.dispatchEvent(new Event("error"));
    });
    imageModule("item")(document.body.appendChild(div("", item)));
    // The limit has to exceed the module's wait of 3000 ms, or the row without an answer would
    // fail early.
    await expect.poll(() => setUrl.mock.calls[0]?.[0], { timeout: 5000 }).toMatch(quality);
    expect(item.className).toBe("item");
    expect([...heights, item.style.minHeight]).toEqual([300, ""]);
  },
);
