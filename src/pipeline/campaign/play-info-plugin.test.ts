/*
 * Runs the play-info plugin on a real engine context, with page data written straight into the
 * store. The first test fires the screen hook itself; the second relies on the call that a late
 * plugin makes while it is being attached.
 */
import { expect, test } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import attachPlayInfo from "./play-info-plugin";

test("modules get their play's entry and their layers, each once, and again after a reset", () => {
  const context = abilityContext();
  attachPlayInfo.call(context);
  for (const _run of ["snapshot", "live"]) {
    // `a` is encoded twice on purpose: one parse turns it into the string "{}", a second would
    // make it an object. `b` is broken JSON and has to stay as it is.
    const data = { a: { __playData: { layerConfigs: '"{}"' } }, b: { __playData: { layerConfigs: "{" } } };
    // The entry without a `playId` must not match `a` or `b`, whose own play id is undefined too.
    context.store.set("pageData.pageInfo", { quorrinPlay: { uuids: { c: 2 }, data: [{}, { playId: 2 }] } });
    context.store.set(
      "pageData.modules",
      ["a", "b", "c"].map((uuid) => ({ uuid, fullName: "f" })),
    );
    context.store.set("pageData.data", data);
    context.hook("pageDataAfterFellowScreen");
    // Fired again over the same descriptors, which are now handled, so nothing may be parsed
    // twice.
    context.hook("pageDataAfterFellowScreen");
    expect(data).toEqual({
      a: { __playData: { layerConfigs: "{}" } },
      b: { __playData: { layerConfigs: "{" } },
      c: { __playInfo: { playId: 2 } },
    });
    context.reset();
  }
});

test("a plugin that comes late makes up for the screens it has missed", () => {
  const context = Object.assign(abilityContext(), { isLate: true });
  context.store.set("pageData.pageInfo", { quorrinPlay: { uuids: { c: 2 }, data: [{ playId: 2 }] } });
  context.store.set("pageData.modules", [{ uuid: "c", fullName: "f" }]);
  context.store.set("pageData.data", {});
  attachPlayInfo.call(context);
  expect(context.store.get("pageData.data")).toEqual({ c: { __playInfo: { playId: 2 } } });
});
