/*
 * Plays a visit through the server-render plugin and compares the errors it pushes. The first
 * screen's data arrives by hook, the layout delay passes, and then the page renders, since the
 * plugin measures the markup first and reports only after a render.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageDocument } from "../../pagedata/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import { collectTubeErrors } from "../shared/page-for-tests";
import connectServerRender from "./server-render-plugin";

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="root"></div>';
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function errorsOfVisit(screen: PageDocument) {
  const errors = collectTubeErrors();
  const context = abilityContext();
  connectServerRender.call(context);
  context.hook("pageDataAfGetFirstScreenDataBfStore", screen);
  vi.advanceTimersByTime(200);
  context.hook("afterModuleRender");
  // A second render must not report again.
  context.hook("afterModuleRender");
  return errors.map(({ code, message, data = [] }) =>
    [code.replace("tubes_ssr-ability_", ""), message, ...data].join(),
  );
}

// 1700 px on 800 px are 2.125 screens, above the maximum of 2. A screen of 560 px is under the
// minimum height and is not judged.
test.each([
  [800, 1700, ["height,long,2.1"]],
  [800, 800, []],
  [800, 0, ["height,short,0.0"]],
  [560, 1700, []],
])("on a screen of %i px, markup of %i px is reported as %j", (height, contentPx, expected) => {
  vi.stubGlobal("screen", { height });
  expect(errorsOfVisit({ html: `<div id="recyclerview" style="height:${contentPx}px"></div>` })).toEqual(
    expected,
  );
});

test("a render that failed on the server is reported once the page has done it", () => {
  expect(errorsOfVisit({ html: "", failApp: ["ssr"] })).toEqual(["fail,data-ssr"]);
});
