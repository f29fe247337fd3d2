/*
 * Runs the lazy loader on a real page twice, once with an IntersectionObserver and once with
 * scroll events, and expects the same images in the same order from both. Each test gets a fresh
 * page of six images, some in view, one just below the first screen and one far down. Because
 * loading is asynchronous, the tests poll for the result.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { Lazyload } from ".";

const pixel = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";

/**
 * Absolute positions keep the images from moving one another, so top alone decides when each comes
 * into view.
 */
const image = (id: string, top: string, attributes = `class="h2-lazyload" data-src="${pixel}"`) =>
  `<img id="${id}" ${attributes} style="position:absolute;top:${top};width:9px;height:9px">`;
/**
 * The loader sets src only when it loads an image, so having one marks it as requested. The ids
 * come in document order, not in order of loading.
 */
const requested = () => Array.from(document.querySelectorAll("img[src]"), ({ id }) => id);

/** Tests run in a frame, where margins count only with its own document as the root. */
class FrameObserver extends IntersectionObserver {
  constructor(callback: IntersectionObserverCallback, options: IntersectionObserverInit) {
    super(callback, { ...options, root: document });
  }
}

// Scrolling back matters because the next test expects its first images to be in view from the
// start.
afterEach(() => {
  document.body.innerHTML = "";
  scrollTo(0, 0);
  vi.unstubAllGlobals();
});

describe.each(["an observer", "scroll events"])("with %s", (mode) => {
  beforeEach(() => {
    // With undefined in its place, hasObserver is false and the loader measures on scroll instead.
    vi.stubGlobal("IntersectionObserver", mode === "an observer" ? FrameObserver : undefined);
    document.body.innerHTML = `<main style="height:6000px">${[
      image("seen", "0"),
      image("broken", "0", 'class="h2-lazyload" data-src="data:,"'),
      image("unmarked", "0", `data-src="${pixel}"`),
      image("empty", "0", 'class="h2-lazyload" data-src=""'),
      image("near", "calc(100vh + 300px)"),
      image("far", "4000px"),
    ].join("")}</main>`;
  });

  test("images load as they come into view, through the processor", async () => {
    const processor = vi.fn((url: string) => `${url}#fitted`);
    // Any margin other than 0 keeps the loader from raising it to 667 after page load, which would
    // bring in "near", 300 pixels below the screen.
    const loader = new Lazyload("main", { rootMarginY: 1, processor });
    await expect.poll(() => document.getElementById("seen")?.outerHTML).toMatch(/class="" .*#fitted/);
    // "unmarked" lacks the class and "empty" has no URL to load, so neither gets a src.
    expect(requested()).toEqual(["seen", "broken"]);
    scrollTo(0, 3900);
    await expect.poll(requested).toEqual(["seen", "broken", "far"]);
    // The class goes only on a load event, which this image never fires.
    expect(document.getElementById("broken")?.className).toBe("h2-lazyload");
    // Once each for "seen", "broken" and "far".
    expect(processor).toHaveBeenCalledTimes(3);
    loader.pause();
  });

  test("an image whose processor throws loads as it is, and so do the others", async () => {
    // The loader reports the processor's error to the console; the mock keeps it out of the test
    // output.
    const onError = vi.spyOn(console, "error").mockReturnValue();
    const processor = () => {
      throw new Error("unfit");
    };
    const loader = new Lazyload("main", { rootMarginY: 1, processor });
    await expect.poll(requested).toEqual(["seen", "broken"]);
    loader.pause();
    onError.mockRestore();
  });

  test("without a margin of its own it looks a screen ahead once the page has loaded", async () => {
    // null means no containers, so nothing is watched until addContainer.
    const loader = new Lazyload(null);
    loader.addContainer(document.querySelectorAll("main"));
    await expect.poll(requested).toEqual(["seen", "broken", "near"]);
    loader.pause();
  });

  test("a listener is called once, when its element is near", async () => {
    const calls: string[] = [];
    // "missing" matches no element, so its listener is dropped without an error.
    for (const id of ["far", "near", "missing"]) Lazyload.addListener(`#${id}`, () => calls.push(id));
    await expect.poll(() => calls).toEqual(["near"]);
    scrollTo(0, 3900);
    await expect.poll(() => calls).toEqual(["near", "far"]);
    // Registered while the page is scrolled down, so "seen" is out of view and has to wait for the
    // scroll back.
    Lazyload.addListener("#seen", () => calls.push("seen"));
    scrollTo(0, 0);
    await expect.poll(() => calls).toEqual(["near", "far", "seen"]);
  });
});
