/*
 * Runs the wake-up plugin against stubbed page globals, URL and device, and checks which script
 * element, if any, it would add. Each case registers wakeClient with a build, fires the render
 * hook twice and compares the attributes of the captured scripts. Globals, spies and the URL are
 * put back after each case, so that none affects the next.
 */
import { afterEach, expect, test, vi } from "vitest";
import { abilityContext } from "../../pipeline/engine/ability-context-for-tests";
import { crossBorderBuild, marketplaceBuild, olderBuild } from "./builds";
import { wakeClient } from "./wake-client";

const { href } = location;
const host = "//callbeam.vendaro.com/app/callbeam/core/index.js";
const plugin = (data: object, enable = "true") => ({
  $mosaiko: { customConfig: {}, plugins: { "mosaiko-plugin-callbeam": { enable, data } } },
});
const switches = { cbmqStarId: "169", lazyModeSitch: "true", uaSafeSwitch: true };
const flags = { mode: "lazy", uasafe: "true" };

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  history.replaceState(null, "", href);
});

interface Visit {
  globals?: object;
  query?: string;
  device?: string;
  build?: typeof marketplaceBuild;
}

// An expected undefined means that no script may be added. In the query case %37 stays encoded,
// though it stands for 7, because values are passed on raw, and erMode=m arrives last as mode=m,
// in the order of the build's key list and not of the URL.
test.each<[string, Visit, object | undefined]>([
  ["the default star", {}, { src: `${host}?id=69` }],
  ["the page's star", { globals: plugin(switches) }, { src: `${host}?id=169`, ...flags }],
  ["a disabled entry", { globals: plugin(switches, "false") }, { src: `${host}?id=69` }],
  [
    "the query's keys",
    { query: "?erMode=m&cbmq_preview=1&_force_star_id=%37&cbmq_actid=a" },
    { src: `${host}?id=%37&cbmq_actid=a&cbmq_preview=1&mode=m` },
  ],
  [
    "the cross-border build",
    { build: crossBorderBuild, globals: plugin(switches) },
    { src: `${host}?id=202` },
  ],
  [
    "the older build",
    { build: olderBuild, globals: plugin(switches), query: "?_force_star_id=7" },
    { src: "//g.orvqcdn.com/app/callbeam/core/index.js", id: "169", ...flags },
  ],
  [
    "the older promotion",
    { globals: { $mosaiko: { ...plugin(switches).$mosaiko, customConfig: { cbmqDegrade: "true" } } } },
    { src: "//g.orvqcdn.com/app/smartbanner/loader/index.js" },
  ],
  [
    "the shell's override",
    { globals: { $mosaiko: undefined, __smbConfig: { enable: true } } },
    { src: `${host}?id=69` },
  ],
  ["no switches", { globals: { $mosaiko: {} } }, undefined],
  ["nosmb", { globals: { $mosaiko: { customConfig: { nosmb: true } } } }, undefined],
  ["configSwitch", { globals: plugin({ configSwitch: "false" }) }, undefined],
  ["forced off", { query: "#force_no_cbmq=true" }, undefined],
  ["maybe in the app", { globals: { __inApp: undefined } }, undefined],
  ["a preview", { globals: { __systemPreviewEnv: "maintain" } }, undefined],
  ["a PC", { device: "pc" }, undefined],
])("%s", (_, { globals, query = "", device = "phone", build = marketplaceBuild }, expected) => {
  // The case's globals are spread last, so they replace the defaults, even with undefined as for
  // $mosaiko in the override case.
  for (const [name, value] of Object.entries({
    __inApp: false,
    $mosaiko: { customConfig: {} },
    ...globals,
  })) {
    vi.stubGlobal(name, value);
  }
  history.replaceState(null, "", location.pathname + query);
  const added: object[] = [];
  // Recording in place of inserting keeps the browser from loading the script.
  vi.spyOn(document.head, "append").mockImplementation((script) => {
    if (!(script instanceof Element)) return;
    added.push(Object.fromEntries([...script.attributes].map(({ name, value }) => [name, value])));
  });
  const context = abilityContext();
  context.store.set("env.device", device);
  wakeClient(build).call(context, {});
  expect(added).toEqual([]);

  // The second render must not add another script. For the older build, whose listener stays on,
  // only the stored inited flag ensures that.
  context.hook("afterModuleRender");
  context.hook("afterModuleRender");
  expect(added).toEqual(expected ? [expected] : []);
});
