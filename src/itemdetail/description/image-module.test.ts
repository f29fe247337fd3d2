import { expect, test, vi } from "vitest";
import { imageHost } from "../../shared/settings/images";
import { div, lazyImage } from "../kit";
import { makeApp } from "../page-for-tests";
import { imageModule } from "./image-module";

test.each([
  ["true", /q50/i],
  ["false", /q90/i],
  ["not given: the app stays silent", /q90/i],
])(
  "with the weak-network status %s the quality is %s; an image keeps its room while it loads, and counts as loaded if it fails",
  async (WeakNetStatus, quality) => {
    makeApp();
    const call = vi.fn((_plugin, _method, _params, onSuccess) => {
      if (!WeakNetStatus.startsWith("not")) onSuccess({ WeakNetStatus });
    });
    vi.stubGlobal("Breezel", { isAvailable: true, call });
    const image = lazyImage(`//${imageHost}/desc/a.jpg`);
    image.style.cssText = "display: block; height: 300px";
    const item = div("item unloaded", image);
    const heights: number[] = [];
    // Holds the request back: only its URL matters.
    const setUrl = vi.spyOn(image, "src", "set").mockImplementation(() => {
      image.style.height = "0";
      heights.push(item.offsetHeight);
      image.dispatchEvent(new Event("error"));
    });
    imageModule("item")(document.body.appendChild(div("", item)));
    await expect.poll(() => setUrl.mock.calls[0]?.[0], { timeout: 5000 }).toMatch(quality);
    expect(item.className).toBe("item");
    expect([...heights, item.style.minHeight]).toEqual([300, ""]);
  },
);
