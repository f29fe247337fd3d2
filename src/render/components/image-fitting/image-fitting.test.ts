/*
 * Checks the fitted URLs, the WebP probe and the lazy-load plugin together, through the public
 * functions. Screen, pixel ratio and user agent are stubbed before each test, because sizes and
 * format are computed from them. The plugin tests also need a browser's layout, since they measure
 * elements.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DatalazyPlugin, type LazyItem } from "./datalazy-plugin";
import { getFitUrl } from "./fit-url";
import type { FitOptions } from "./options";
import { isWebp, probeWebp } from "./webp";

const store = "//img.orvqcdn.com";
const gateway = "//gw.orvqcdn.com";

function probeAs(userAgent: string) {
  vi.stubGlobal("navigator", { userAgent });
  probeWebp();
}

// The WebP answer is a module variable that outlives a test, and unstubbing doesn't reset it. This
// user agent does: probeWebp sets false and returns before loading an image, so URLs end in ".jpg"
// unless a format is given.
beforeEach(() => {
  vi.stubGlobal("devicePixelRatio", 2);
  vi.stubGlobal("screen", { width: 375 });
  probeAs("iPhone OrvqApp(LMR/9.1)");
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  localStorage.clear();
  document.body.innerHTML = "";
});

// Width 0 means the screen's: 375 at ratio 2 is 750, for which the store's size is 760x760.
// Quality follows the scale: 750 of 800 is 0.9375, and 75 / 0.9375 is 80; 720 of 800 gives 83.3,
// no whole number, so 50. With srcSize [200] the missing height counts as 10000, and the result is
// capped at 90.
test.each<[string, number, FitOptions, string]>([
  [
    "https://img2.orvqcdn.com/a.jpg?x=1?y",
    0,
    { format: "webp" },
    `${store}/a.jpg_760x760Q50s50.jpg_.webp?x=1`,
  ],
  ["//i.vndqcdn.sg/a.png", 21, {}, "//i.vndqcdn.sg/a.png_190x43Q50s50.jpg"],
  [`${store}/a.jpg_60x60q90.jpg_.webp`, 50, {}, `${store}/a.jpg_100x150Q50s50.jpg`],
  [`${store}/a_b.jpg`, 2000, { quality: "75Q" }, `${store}/a_b.jpg_2200x2200Q75s50.jpg`],
  [`${store}/a.jpg_400x400xz.jpg`, 50, { format: "webp" }, `${store}/a.jpg_400x400xz.jpg_.webp`],
  [`${store}/a.png_.jpg_.webp`, 0, {}, `${store}/a.png_.jpg_760x760Q50s50.jpg`],
  [
    `${store}/a.jpg`,
    0,
    { size: "b", crop: "xc", cut: "cy1i0", circle: "co0", rotate: "g" },
    `${store}/a.jpg_bxccy1i0co0Q50gs50.jpg`,
  ],
  [`${store}/a-800-800.jpg`, 0, { size: "750x750" }, `${store}/a-800-800.jpg_750x750Q80s50.jpg`],
  [`${store}/a-800-800.jpg`, 0, { size: "720x720" }, `${store}/a-800-800.jpg_720x720Q50s50.jpg`],
  [`${store}/a.jpg`, 100, { srcSize: [200] }, `${store}/a.jpg_200x200Q90s50.jpg`],
  [`${store}/a.gif`, 0, { isForce: true }, `${store}/a.gif_760x760Q50s50.jpg`],
  ["", 0, {}, "_760x760Q50s50.jpg"],
  [
    `https:${gateway}/a.jpg@10w?v=2`,
    0,
    { format: "webp" },
    `${gateway}/a.jpg@750w_4096h_1e_1l_50Q_50sh.webp?v=2`,
  ],
  [
    `${gateway}/a.jpg`,
    100.2,
    { cut: "1c", circle: "2ci", sharpen: "s150" },
    `${gateway}/a.jpg@200w_4096h_1e_1l_1c_2ci_50Q_150sh.jpg`,
  ],
])("%s at %d px with %j", (url, width, options, expected) => {
  // Height 0 counts as not given: the store goes by the width alone, and the gateway gets its
  // limit of 4096.
  expect(getFitUrl(url, width, 0, options)).toBe(expected);
});

test.each([
  `https:${store}/a.gif`,
  `${gateway}/a.svg`,
  "//g.orvqcdn.com/a.png",
  "//example.com/img.orvqcdn.com/a.jpg",
  "//img.orvqcdn.com.example.com/a.jpg",
  `${store}/ignored.jpg`,
])("%s stays as it is", (url) => {
  // A box of 100 by 100 would add a suffix or transforms to any URL that was fitted.
  expect(getFitUrl(url, 100, 100, { ignoreReg: /ignored/ })).toBe(url);
});

test("a call's options lie over the page's, and the page's quality over all", () => {
  vi.stubGlobal("crossimageConfig", { size: "m", quality: 60 });
  // The call replaces the size "m", while the quality 60 still comes from the page.
  expect(getFitUrl("", 0, 0, { size: "b" })).toBe("_bQ60s50.jpg");
  vi.stubGlobal("__lumeria_crossimage_quality", "q30");
  expect(getFitUrl("")).toBe("_mQ30s50.jpg");
});

test("WebP is asked for once the probe has shown, and at once on later pages", async () => {
  probeAs("Mozilla");
  expect(isWebp()).toBe(false);
  // The probe's image loads asynchronously, so the URL changes only some time after probeWebp has
  // returned.
  await expect.poll(() => getFitUrl("")).toMatch(/_\.webp$/);
  // The first answer comes from the stored result. The second user agent is the iOS app, which
  // returns before the store is read; "Tavrix" in the third is checked earlier still.
  const answers = ["Mozilla", "iPad OrvqApp(vndq/1.0)", "iPad OrvqApp(VNDQ/1.0) Tavrix"].map((userAgent) => {
    probeAs(userAgent);
    return isWebp();
  });
  expect(answers).toEqual([true, false, true]);
});

// A GIF is fitted only when forced, "crossimage-ignore" outweighs the force, and an image outside
// "#in" is left alone. The forced one is 100 wide, so 200 at ratio 2.
test.each<[string, Pick<LazyItem, "type">, string]>([
  ['<p id="in"><img width="100" height="20" alt="Tea"></p>', { type: "img" }, ""],
  [
    '<p id="in"><img width="100" height="20" alt="Tea" crossimage-force></p>',
    { type: "img" },
    "_200x200Q50s50.jpg",
  ],
  ['<p id="in"><img crossimage-force crossimage-ignore></p>', { type: "img" }, ""],
  ['<p id="in"></p><img crossimage-force>', { type: "img" }, ""],
])("the lazy-load plugin and a GIF in %s", (markup, { type }, suffix) => {
  document.body.innerHTML = markup;
  // The plugin returns nothing; it writes the new URL into this item.
  const item = { elem: "img", type, src: `${store}/a.gif` };
  DatalazyPlugin("#in")(item);
  expect(item.src).toBe(`${store}/a.gif${suffix}`);
});

test("the plugin fits backgrounds, and its failure doesn't stop the library", () => {
  // Holds back the error that the plugin throws later, until runAllTimers releases it inside the
  // expectation.
  vi.useFakeTimers();
  document.body.innerHTML = '<p style="width:100px"></p>';
  const item = { elem: "p", type: "bgimg", bgimgSrc: `${store}/a.jpg` };
  const next = vi.fn();
  // The paragraph is both the context and the element, which fitItem accepts although contains()
  // would say no.
  DatalazyPlugin("p")(item, next);
  expect(item.bgimgSrc).toBe(`${store}/a.jpg_200x200Q50s50.jpg`);
  // An invalid selector makes the lookup throw, yet next still has to run.
  DatalazyPlugin("no selector!")(item, next);
  expect(next).toHaveBeenCalledTimes(2);
  expect(() => vi.runAllTimers()).toThrow();
});
