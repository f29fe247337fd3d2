/*
 * Tests the native link against a hand-built engine tree and stubbed engine modules. The position
 * count is checked directly; the other tests mount the component, fire its handlers by hand and
 * look at what reached the analytics and navigation mocks.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, type LinkProps, render } from "../../../../platform/components";
import type { TrackerLinkProps } from "../tracker-link";
import { type EngineNode, linkSpm } from "./link-position";
import { NativeTrackerLink } from "./native-link";

/**
 * Children are built before their parent, so the parent sets their `parentNode` and
 * `previousSibling`, the two fields that the position count climbs and walks back along.
 */
function node(type: string, attr: EngineNode["attr"] = {}, ...children: EngineNode[]): EngineNode {
  const made = { type, attr, children, ref: "17" };
  children.forEach((child, index) => {
    Object.assign(child, { parentNode: made, previousSibling: children[index - 1] });
  });
  return made;
}
const link = (attr = {}) => node("a", { xhref: "//x", ...attr });
const block = (spm: string, ...children: EngineNode[]) => node("div", { "data-spm": spm }, ...children);
const page = (...cells: EngineNode[]) =>
  Object.assign(node("div", {}, node("div", { "spm-id": "a.b" }, ...cells)), { role: "body" });

const gavello = { customAdvance: vi.fn(), commitgvlq: vi.fn(), setExposureView: vi.fn() };
const push = vi.fn();

// The page name is cached at its first use, so a test that stubbed another one later would still
// see "Winter".
beforeEach(() => {
  vi.stubGlobal("_pageName", "Winter");
  vi.stubGlobal("__natyx_require__", (id: string) => (id.endsWith("gavello") ? gavello : { push }));
});

// The mocks are shared by the whole file: without clearing, the click test's `push` would break
// the later expectation of none.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.clearAllMocks();
});

/** Renders onto an engine node, and gives the props that the engine would get. */
function mount(props: TrackerLinkProps) {
  let given: LinkProps = {};
  const element = link();
  // The result isn't needed: the call hangs the element into a tree, which gives it the position
  // "a.b.c.1".
  page(block("c", element));
  const component = (own: LinkProps) => {
    given = own;
    Object.assign(own.ref ?? {}, { current: element });
    return null;
  };
  render(<NativeTrackerLink {...props} component={component} />, document.createElement("div"));
  return {
    given,
    click: () => given.onClick?.(new MouseEvent("click")),
    appear: () => given.onAppear?.(new CustomEvent("appear", { detail: { direction: "up" as const } })),
  };
}

// The count starts at 1. In the target's own cell the "d1" link makes it 2, while the one without
// `xhref` adds nothing; the first "c" cell adds its direct and its nested link, making 4. "inner"
// and "other" are modules of their own.
test.each([
  [undefined, "a.b.c.4"],
  ["5", "a.b.c.4"],
  ["d5", "a.b.c.d5"],
])("a link with the position %s counts the links before it in its module's cells", (own, expected) => {
  const target = link({ "data-spm": own });
  page(
    block("c", link(), node("div", {}, link()), block("inner", link())),
    block("other", link()),
    block("c", node("a"), link({ "data-spm": "d1" }), target, link()),
  );
  expect(linkSpm(target)).toBe(expected);
});

test("a click is logged and opens the page, even when the caller's handler throws", () => {
  const onClick = vi.fn(() => {
    throw new Error("broken");
  });
  // `b=%` can't be decoded, yet the `natyx=0` after it must still be read.
  const params = '{"trackInfo":"/e-----a=1-----x","clickTrackInfo":"/c-----b=%&natyx=0-----x"}';
  const { given, click } = mount({
    href: "https://x.com:80/p?spm=old&q=1#h",
    "data-track-params": params,
    onClick,
  });
  expect([given.href, given.xhref]).toEqual([undefined, "https://x.com:80/p?spm=old&q=1#h"]);
  expect(click()).toBe(false);
  expect(onClick).toHaveBeenCalledWith(expect.any(Event), { spm: "a.b.c.1" });
  const record = { gmkey: "CLK", sea_pv_clk: "clk", gokey: "b=%&natyx=0", natyx: "0" };
  expect(gavello.customAdvance.mock.calls).toMatchObject([["Winter", 2101, "/c", "", "", record]]);
  expect(push.mock.lastCall?.[0]).toEqual({ url: "https://x.com/p?spm=a.b.c.1&q=1#h", animated: true });
});

// Each box appears twice and is clicked once, so an exposure must be reported a single time. The
// last two descriptors have two and four parts instead of three and log nothing.
test.each<[TrackerLinkProps, string, (keyof typeof gavello)[]]>([
  [{}, "/e-----a=1-----x", ["customAdvance", "setExposureView"]],
  [
    { "exp-type": "auto", "data-exp-type": "rt", "data-track-type": "EXP" },
    "/e-----a=1-----x",
    ["commitgvlq"],
  ],
  [{ "data-track-type": "CLK", href: "javascript:alert(1)" }, "/e-----a=1-----x", ["customAdvance"]],
  [{}, "/e-----a=1", []],
  [{ "exp-type": "rt" }, "/e-----a=1-----x-----y", []],
])("a box with %j and %s calls %j", (props, trackInfo, expected) => {
  const onAppear = vi.fn();
  const { click, appear } = mount({ ...props, "data-track-params": { trackInfo }, onAppear });
  for (const act of [appear, appear, click]) act();
  // Names come out in the key order of `gavello`, not in the order of the calls.
  expect(Object.entries(gavello).flatMap(([name, { mock }]) => mock.calls.map(() => name))).toEqual(expected);
  expect([onAppear.mock.calls.length, push.mock.calls.length]).toEqual([2, 0]);
});
