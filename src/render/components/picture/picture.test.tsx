/*
 * Checks pictures on three levels: how an image URL is rewritten, which width is requested, and
 * what `Picture` puts into the DOM. The first two call plain functions with tables of inputs and
 * need no page. The rendering tests share one container, which is created before each test and
 * unmounted after it. The lazy test relies on the browser's real layout and image loading, so it
 * polls instead of asserting at once.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render } from "../../../platform/components";
import { placeholderImage } from "../../../shared/settings/images";
import { Picture, PictureContext } from ".";
import { type ImageUrlOptions, optimiseImageUrl } from "./image-url";
import { widthBucket } from "./width-bucket";

/**
 * Each row of the URL table lays its own options over these. The width 200 is no bucket: 220 is 20
 * away and 170 is 30, hence the 220 in the expected URLs.
 */
const defaults: ImageUrlOptions = {
  ignoreGif: true,
  ignorePng: true,
  ignoreApng: true,
  removeScheme: true,
  replaceDomain: true,
  scalingWidth: 200,
  autoPixelRatio: true,
  webp: true,
  compressSuffix: "Q75",
};
const store = "https://img.orvqcdn.com";
const gateway = "//gw.orvqcdn.com";

// Rows with a transform already in the URL show what survives: a 400x400 size gives way to
// 220x10000 and q90 to Q75, while the xz part and the png's q50 stay. Gateway images take their
// transforms after an "@" instead. With `webp: false`, a .webp that was asked for in the URL is
// still kept.
test.each<[string, string, string, Partial<ImageUrlOptions>?]>([
  ["an image", `${store}/a.jpg`, `${gateway}/a.jpg_220x10000Q75.jpg_.webp`],
  [
    "its crop and its other size",
    `${store}/a.jpg_400x400xzq90.jpg`,
    `${gateway}/a.jpg_220x10000xzQ75.jpg_.webp`,
  ],
  [
    "no transforms",
    `${store}/a.jpg`,
    `${gateway}/a.jpg`,
    { scalingWidth: 0, compressSuffix: "", webp: false },
  ],
  [
    "an own size",
    `${store}/a.jpg_sum.jpg`,
    `${gateway}/a.jpg_sum.jpg`,
    { scalingWidth: 0, compressSuffix: "", webp: false },
  ],
  ["a name that looks like a transform", `${store}/a_b.jpg`, `${gateway}/a_b.jpg_220x10000Q75.jpg_.webp`],
  ["a URL that ends in _.jpg", `${store}/a.jpg_.jpg`, `${gateway}/a.jpg_.jpg_220x10000Q75.jpg_.webp`],
  [
    "WebP requested before",
    `${store}/a.jpg_.webp`,
    `${gateway}/a.jpg_220x10000Q75.jpg_.webp`,
    { webp: false },
  ],
  ["a png", `${store}/a.png_q50.jpg`, `${gateway}/a.png_220x10000q50.jpg_.webp`],
  ["a gif", `${store}/a.gif?x=1`, "https://gw.orvqcdn.com/a.gif?x=1"],
  ["a query", `${store}/a.jpg?x=b.jpg_2x2.jpg`, `${gateway}/a.jpg_220x10000Q75.jpg_.webp?x=b.jpg_2x2.jpg`],
  ["a gateway image", `${gateway}/a.jpg`, `${gateway}/a.jpg@_220w_75Q.webp`],
  ["its transforms", `${gateway}/a.jpg@50Q.webp`, `${gateway}/a.jpg@50Q_220w_75Q.webp`, { webp: false }],
  ["a gateway's WebP file", `${gateway}/a.webp`, `${gateway}/a.webp@_220w_75Q`, { webp: false }],
  ["a host of its own", "//chat.orvqcdn.com/a.jpg", "//chat.orvqcdn.com/a.jpg_220x10000Q75.jpg_.webp"],
  ["a host that is left alone", "//raw-img.orvqcdn.com/a.jpg", "//raw-img.orvqcdn.com/a.jpg"],
  ["somebody else's image", "https://example.com/a.jpg", "https://example.com/a.jpg"],
  ["no raster image", `${store}/a.svg`, `${store}/a.svg`],
])("the URL of %s", (_, url, expected, options) => {
  expect(optimiseImageUrl(url, { ...defaults, ...options })).toBe(expected);
});

// The nearest bucket wins, but a wider image moves up one: 700 is nearest to 620, so it gets 790.
// Above the last bucket there is none to move to, so 1789 stays at 790, being 999 away; 1790 is
// 1000 away and matches nothing. "auto" parses to NaN, which is near no bucket.
test.each([
  [755, 790],
  [700, 790],
  [365, 450],
  [111, 140],
  [110, 110],
  [1789, 790],
  [1790, undefined],
  ["300px", 300],
  ["100%", undefined],
  ["auto", undefined],
])("an image %s wide is requested at %s", (width, expected) => {
  expect(widthBucket(width, true)).toBe(expected);
});

test("design units count in the pixels of the screen", () => {
  vi.stubGlobal("screen", { width: 375 });
  vi.stubGlobal("devicePixelRatio", 2);
  // 750 × 2 for the pixel ratio, divided by 750 / 375, is 750, and the nearest bucket is 790. 50vw
  // is 375 design units and ends at 375, just over 360, so 450. Without the ratio 750rpx is 375
  // too.
  expect(widthBucket("750rpx", true)).toBe(790);
  expect(widthBucket("50vw", true)).toBe(450);
  expect(widthBucket("750rpx", false)).toBe(450);
  vi.unstubAllGlobals();
});

let container: HTMLElement;

beforeEach(() => {
  container = document.body.appendChild(document.createElement("div"));
});

// Rendering null unmounts the tree while its container is still in the document, so components can
// clean up before the next test.
afterEach(() => {
  render(null, container);
  container.remove();
});

// The intrinsic 300 × 200 gives a ratio of 2/3, so a width of 150 gets a height of 100, which is
// 100 / 750 of the screen's width, or 13.3333vw. A height in the style wins over the computed one,
// px stay px, and a percentage yields no height.
test.each([
  ["width: 150; top: 75rpx", "20vw", "13.3333vw"],
  [{ width: 150 }, "20vw", "13.3333vw"],
  [[{ width: "150rpx" }, { height: 75 }], "20vw", "10vw"],
  [{ width: "150px" }, "150px", "100px"],
  [{ width: "50%" }, "50%", ""],
])("a picture with the style %j has the height that its intrinsic size gives", (style, width, height) => {
  render(<Picture source={{ uri: `${store}/a.svg` }} style={style} width="300" height="200" />, container);
  expect(container.querySelector("img")!.style).toMatchObject({ width, height });
});

test("with children it is a box with the image as background", () => {
  render(
    <Picture source={{ uri: "//example.com/a.jpg" }} className="box" resizeMode="contain">
      text
    </Picture>,
    container,
  );
  const box = container.querySelector<HTMLElement>("div.box")!;
  expect(box.textContent).toBe("text");
  // The style has no height, so the box takes the default of 750rpx, the full design width.
  expect(box.style).toMatchObject({
    backgroundImage: 'url("//example.com/a.jpg")',
    backgroundSize: "contain",
    backgroundPosition: "center center",
    height: "100vw",
  });
});

// One row takes the image branch and the other the background branch; neither may emit an empty
// URL.
test.each([undefined, "text"])("without a URL it requests nothing (children: %s)", (children) => {
  render(<Picture source={{}}>{children}</Picture>, container);
  expect(container.innerHTML).not.toMatch(/src=|url\(/);
});

test("a lazy image is loaded when it comes into view", async () => {
  const [onLoad, onAppear] = [vi.fn(), vi.fn()];
  const uri = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";
  const picture = (props: object) => <Picture source={{ uri }} style={{ height: "9px" }} {...props} />;
  // Lazy loading comes from the provider alone. The second picture's style replaces the 9px height
  // and puts it below the screen, so it must keep its placeholder.
  render(
    <PictureContext.Provider value={{ lazyload: true }}>
      {picture({ onLoad, onAppear })}
      {picture({ style: { top: "150vh", position: "absolute" } })}
    </PictureContext.Provider>,
    container,
  );
  const sources = () => Array.from(container.querySelectorAll("img"), (each) => each.getAttribute("src"));
  expect(sources()).toEqual([placeholderImage, placeholderImage]);
  await vi.waitFor(() => expect(sources()).toEqual([uri, placeholderImage]));
  // The placeholder's own load must not count: the handlers are attached only once the real image
  // is shown.
  await vi.waitFor(() => expect(onLoad).toHaveBeenCalledOnce());
  expect(onAppear).toHaveBeenCalledOnce();
});
