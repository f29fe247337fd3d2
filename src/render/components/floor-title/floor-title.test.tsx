/*
 * Renders the standard, plain and cross-border titles into a real container and checks markup,
 * computed sizes and window events. Hiding works through events on the window and outlasts a
 * single title, so every test ends by unmounting, restoring globals and clearing what was hidden.
 * State changes reach the DOM later, which is why the hiding tests wait for the result instead of
 * reading it at once.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render } from "../../../platform/components";
import { floorTitleIcon } from "../../../shared/settings/images";
import { FloorTitle } from ".";
import CrossBorderTitle from "./cross-border";
import PlainTitle from "./plain";
import type { FloorTitleProps } from "./title-content";

let container: HTMLElement;

beforeEach(() => {
  container = document.body.appendChild(document.createElement("div"));
});

// Unmounting comes first, so that cleanups still run with the test's globals. The clear event
// keeps ids hidden in one test from hiding titles in the next.
afterEach(() => {
  render(null, container);
  container.remove();
  vi.unstubAllGlobals();
  window.dispatchEvent(new Event("clearFloorTitle"));
});

/**
 * Rendering again into the same container updates the mounted title and keeps its state. For a
 * hidden title the result is null, despite the cast.
 */
function mount(props: FloorTitleProps) {
  render(<FloorTitle {...props} />, container);
  return container.firstElementChild as HTMLElement;
}

/**
 * A title placed by the platform, the kind that can be hidden. Settings can override "Fresh", and
 * extraData is spread last, so a settings key in it would replace them all.
 */
const placed = (moduleId: string, settings: object = {}, extraData: object = {}): FloorTitleProps => ({
  moduleId: `${moduleId}-floorTitle`,
  data: { isPlatformBuildIn: true, settings: { floorTitle: "Fresh", ...settings }, ...extraData },
});

const hide = (detail?: object) => window.dispatchEvent(new CustomEvent("hideFloorTitle", { detail }));

test("a title sits between two icons, styled by the themes", () => {
  const bar = mount({
    ...placed("a", { floorSubTitle: "Daily" }, { theme: { floorTitleTextStyle: { color: "red" } } }),
    pageInfo: {
      theme: {
        icon: "//example.com/i.png",
        floorTitleTextStyle: { color: "blue" },
        floorTitleBoxStyle: { top: 0 },
      },
    },
  });
  expect(bar.id).toBe("pcom-floor-title-a-floorTitle");
  // The first div inside the bar is the block around both texts, so it is skipped.
  const [, title, subTitle] = Array.from(bar.querySelectorAll("div"));
  expect([title!.textContent, subTitle!.textContent]).toEqual(["Fresh", "Daily"]);
  // The module's own theme beats the page's blue.
  expect(title!.style.color).toBe("red");
  // Numbers are parts of a 750 wide design: 94 / 750 gives 12.5333vw, the height with a subtitle.
  // The 0 from the page's box style arrives as 0vw.
  expect(bar.style).toMatchObject({ height: "12.5333vw", top: "0vw" });
  const icons = Array.from(bar.querySelectorAll("img"), (icon) => [
    icon.getAttribute("src"),
    icon.style.transform,
  ]);
  // Both icons have the same source; the right one is mirrored.
  expect(icons).toEqual([
    ["//example.com/i.png", ""],
    ["//example.com/i.png", "scaleX(-1)"],
  ]);
  // Without a theme icon the default is used. Only the part before ".png" is compared, so whatever
  // is appended to the address doesn't matter.
  expect(mount({ data: { floorTitle: "Own", elevatorid: "x" } }).querySelector("img")!.src).toContain(
    floorTitleIcon.split(".png")[0],
  );
});

// The switch works as a boolean and as a string. 200 of 750 is 26.6667vw; the unreadable "tall"
// falls back to 170, or 22.6667vw; and a text bar without a subtitle is 62, or 8.2667vw.
test.each([
  [
    "a link",
    { floorTitlePicEnable: true, floorTitlePicHeight: "200px", floorTitleLink: "/more" },
    "A",
    "26.6667vw",
  ],
  ["a box", { floorTitlePicEnable: "true", floorTitlePicHeight: "tall" }, "DIV", "22.6667vw"],
  ["text when it is off", { floorTitlePicEnable: "false" }, "DIV", "8.2667vw"],
])("a title image in %s", (_, settings, tag, height) => {
  const bar = mount(placed("a", { floorTitlePic: "//example.com/p.png", ...settings }));
  expect([bar.tagName, bar.style.height]).toEqual([tag, height]);
  // The side icons have an empty alt, so only a title image can match.
  expect(bar.querySelectorAll('img[alt="Fresh"]')).toHaveLength(
    settings.floorTitlePicEnable === "false" ? 0 : 1,
  );
});

test("a title's link runs no script", () => {
  const settings = {
    floorTitlePic: "/p.png",
    floorTitlePicEnable: true,
    floorTitleLink: "javascript:alert(1)",
  };
  // The bar itself is still drawn; only the href is left out.
  expect(mount(placed("a", settings)).hasAttribute("href")).toBe(false);
});

test("on a PC there is text in place of the image", () => {
  // Must precede the mount, because the device is read during render.
  vi.stubGlobal("__detectedDevice", "pc");
  const bar = mount(placed("a", { floorTitlePic: "//example.com/p.png", floorTitlePicEnable: true }));
  expect(bar.style).toMatchObject({ width: "990px", height: "108px" });
  expect(bar.textContent).toBe("Fresh");
});

test("modules without content hide their title, before or after it is rendered", async () => {
  // Events without a detail or without a moduleId name no title, and the listener has to get past
  // them.
  hide();
  hide({});
  // Sent before the title exists, so the id has to be remembered until it mounts. The mounted
  // title's "early-floorTitle" is matched without its suffix.
  hide({ moduleId: "early" });
  mount(placed("early"));
  await vi.waitFor(() => expect(container.innerHTML).toBe(""));

  // The key forces a new instance. Without it the hidden state of "early" would carry over, and
  // this title would never appear.
  const other = mount({ ...placed("late"), key: "late" } as FloorTitleProps);
  expect(other.textContent).toBe("Fresh");
  hide({ moduleId: "late" });
  await vi.waitFor(() => expect(container.innerHTML).toBe(""));

  // Clearing forgets the ids but doesn't bring back a title that is already hidden. Only the
  // unmount and new mount below show "late" again.
  window.dispatchEvent(new Event("clearFloorTitle"));
  await Promise.resolve();
  expect(container.innerHTML).toBe("");
  render(null, container);
  expect(mount(placed("late")).textContent).toBe("Fresh");
});

test("a module's own title is announced, and hidden by nobody", async () => {
  const events: any[] = [];
  const record = ({ type, detail }: any) => events.push([type, detail]);
  const names = ["customTitleCreated", "customTitleRemoved", "floor-title-appear"];
  for (const name of names) window.addEventListener(name, record);
  const data = { floorTitle: "Own", elevatorid: "m1" };
  mount({ moduleId: "m1", data });
  hide({ moduleId: "m1" });
  // The two events are the creation and the appearance; the latter comes some time after the
  // mount. By then the hide event has had no effect, as a module's own title never registers for
  // hiding.
  await vi.waitFor(() => expect(events).toHaveLength(2));
  expect(container.textContent).toBe("Own");
  render(null, container);
  // The removal repeats the detail of the creation, and the direction comes from the appear
  // event's own detail.
  expect(events).toEqual([
    ["customTitleCreated", { moduleId: "m1", titleData: data }],
    ["floor-title-appear", { elevatorid: "m1", direction: "up" }],
    ["customTitleRemoved", { moduleId: "m1", titleData: data }],
  ]);
  for (const name of names) window.removeEventListener(name, record);
});

// The explicit undefined overrides "Fresh", so the bar of 62 / 750, or 8.2667vw, stands empty.
test("the plain title keeps its bar without a text, and hides like the others", async () => {
  render(<PlainTitle {...placed("p", { floorTitle: undefined })} />, container);
  expect(container.querySelector("div")?.style.height).toBe("8.2667vw");
  hide({ moduleId: "p" });
  await expect.poll(() => container.innerHTML).toBe("");
});

/**
 * The title is empty, so the image is all there is to show.
 */
const image = { floorTitle: "", floorTitlePic: "/p.png", floorTitlePicEnable: "true" };

// Each selector must match exactly once. In the second case the subtitle's div may hold no further
// div, which is how a missing arrow is recognised.
test.each<[string, FloorTitleProps, string, string]>([
  [
    "a link with an arrow",
    placed("c", { floorSubTitle: "More", floorTitleLink: "/m" }),
    "Fresh More",
    'a[href="/m"] > div > div',
  ],
  [
    "no arrow without a link",
    { data: { floorTitle: "Own", floorSubTitle: "More" } },
    "Own More",
    "span + div > div:not(:has(div))",
  ],
  ["only an image", placed("c", image), "", 'img[src="/p.png"]'],
])("the cross-border title shows %s", (_, props, text, selector) => {
  render(<CrossBorderTitle {...props} />, container);
  expect([container.textContent, container.querySelectorAll(selector).length]).toEqual([text, 1]);
});

// On a PC the image is dropped, and with an empty title nothing is left to draw.
test("the cross-border title is nothing without text or image", () => {
  vi.stubGlobal("__detectedDevice", "pc");
  render(<CrossBorderTitle {...placed("c", image)} />, container);
  expect(container.innerHTML).toBe("");
});
