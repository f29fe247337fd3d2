/*
 * Calls the measuring functions of `ZEV` in a page, or provokes what it observes, and checks the
 * records. They are read in two places: with the code tracker loaded, `delivered` splits up what
 * reached the marketplace; without it, `queued` takes the records from arrays in the page and
 * empties these, so the next call sees only newer ones. Tests of exact times pause the page's
 * clock and move it by hand, while those of real frames and clicks wait for the browser.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { eventually, openMarketplace, setHidden } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();

const spm = '<meta name="spm-id" content="a1.b2">';

/** The records that the code tracker has delivered: name, kind, values and count. */
const delivered = () =>
  marketplace.records
    .find({ path: "/codetrack.1.3" })
    // The page logger wraps the message, where the page has one.
    .flatMap(({ query, entries }) => String(parseQuery(query).msg ?? entries[0]?.msg).split(";"))
    .map((record) => record.split("|"));

/** Without the tracker, records wait in the page. */
const queued = (page: Page, queue = "tes_queue") =>
  page.evaluate<unknown[][]>(`(window.${queue} || []).splice(0)`);

test("timings and counters wait for the code tracker, and all pass the page's own `send`", async () => {
  const page = await openBarePage({
    modules: ["@orvq/mui-tes/index"],
    before: "TES_SAMPLING = 0",
    clock: "paused",
  });
  // `send` is replaced on the object, so a record counts as seen only if the library calls it
  // through `ZEV` each time. The fixed start makes the times below easy to follow.
  await page.evaluate(`{
    const { send } = ZEV;
    seen = 0;
    ZEV.send = (...record) => { seen++; send(...record); };
    ZEV.navigationStart = 1600000000000;
  }`);
  await page.clock.setSystemTime(1600000000100);
  // No timer called "constructor" was started. The name is one that ordinary objects inherit, so a
  // careless lookup would find something; no record may come of it.
  await page.evaluate(`ZEV.time("render", 5, 9); ZEV.timeEnd("constructor")`);
  await page.clock.runFor(300);
  // The second `timeEnd("render")` finds its timer used up and adds nothing. "data" and "paint"
  // bring absolute times, from which the start of the navigation is subtracted.
  await page.evaluate(`
    ZEV.timeEnd("render", "x"); ZEV.timeEnd("render");
    ZEV.time("data", 1600000000020, 7);
    ZEV.timeStamp("init", { a: 1 }); ZEV.timeStamp("paint", 1600000000050, "y");
    ZEV.math("sum", 1, 2); ZEV.error("k", "broken", 1, 2);
    ZEV.error("k", "minor", 1, 2, false); ZEV.monitor("k", "watched", 1, 2);`);
  // "render" began at 100 and ended 300 ms later; "init" has no time of its own and takes the
  // current one, 100 + 300 = 400. "data" gives 1600000000020 − 1600000000000 = 20.
  expect(await queued(page, "tes_full_queue")).toEqual([
    ["rendertime", "render", "time", 100, 300, "x"],
    ["datatime", "data", "time", 20, 7, undefined],
    ["inittimeStamp", "init", "timeStamp", 400, { a: 1 }],
    ["painttimeStamp", "paint", "timeStamp", 50, "y"],
    ["summath", "sum", "math", 1, 2],
    ["brokenerror", "broken", "error", "k", 1, 2],
  ]);
  // An error whose last argument is `false` goes to the ordinary queue together with `monitor`,
  // not to the full one.
  expect(await queued(page)).toEqual([
    ["minorerror", "minor", "error", "k", 1, 2],
    ["watchedmonitor", "watched", "monitor", "k", 1, 2],
  ]);
  // Six records in one queue and two in the other make the eight that passed the replaced `send`.
  expect(await page.evaluate("[seen, modules['@orvq/mui-tes/index'] === ZEV]")).toEqual([8, true]);
});

test("a long task, slow input, a janky animation, scrolling and a dead click reach the collector", async () => {
  // One click sets off a chain: the button blocks for 150 ms, then gives the paragraph the class
  // that animates it, and 30 ms after the animation's first frame another 200 ms are blocked. The
  // paragraph must follow the button without whitespace, since `nextSibling` would otherwise be a
  // text node.
  const page = await openBarePage({
    head: `${spm}<style>@keyframes slide { to { margin-left: 50px } } .on { animation: slide 0.4s }</style>`,
    before: "TES_SAMPLING = 1; TES_SAMPLING_timing = 0",
    scripts: ["code-tracker", "tes"],
    body: `<main id="app" style="height: 5000px"><button class="slow  wide">Slow</button><p>Dead</p></main><script>
      const block = (ms) => { for (const end = performance.now() + ms; performance.now() < end; ); };
      const button = document.querySelector("button");
      button.onclick = () => { block(150); button.nextSibling.className = "on"; };
      addEventListener("animationstart", () => requestAnimationFrame(() => setTimeout(block, 30, 200)));
      const { send } = ZEV;
      kinds = [];
      ZEV.send = (name, fields, ...rest) => { kinds.push(fields[0]); send(name, fields, ...rest); };
      started = new Promise((resolve) => addEventListener("load", () => setTimeout(resolve, 20)));
    </script>`,
  });
  await page.evaluate("started");
  await page.click("button");
  await page.waitForFunction("['longtask', 'eventTiming', 'animFPS'].every((kind) => kinds.includes(kind))");
  // By now the animation has been recorded, and nothing reacts to a click on the paragraph, so it
  // counts as dead.
  await page.click("p");
  // Waiting for a frame after each step spreads the scrolling over 59 frames; in a single run of
  // the loop the browser would show just the last position.
  await page.evaluate(`(async () => {
    for (let y = 1; y < 60; y++) { scrollTo(0, y); await new Promise(requestAnimationFrame); }
  })()`);
  await page.waitForFunction("kinds.includes('normal')");
  await setHidden(page);

  await eventually(() => [...new Set(delivered().map(([, kind]) => kind))].sort()).toEqual([
    "animFPS",
    "eventTiming",
    "fps",
    "longtask",
    "normal",
  ]);
  const ofKind = (kind: string) => delivered().filter((record) => record[1] === kind);
  const button = "HTML BODY #app .slow.wide";
  // The later block of 200 ms is a long task too, so it is enough that one of the records belongs
  // to the button.
  expect(ofKind("longtask").some(([, , , ms, action]) => Number(ms) >= 150 && action === button)).toBe(true);
  expect(ofKind("eventTiming").map(([, , event, , , action]) => [event, action])).toContainEqual([
    "click",
    button,
  ]);
  const [animation, , dropped] = ofKind("animFPS")[0]!;
  expect(animation).toBe("HTML BODY #app .on%animation%slide");
  // The block takes about half of the 0.4 s that the animation lasts. The limit is far below that,
  // which leaves room for differences between machines.
  expect(Number(dropped)).toBeGreaterThan(0.2);
  expect(ofKind("fps")[0]).toHaveLength(8);
  // The paragraph is named by the class that the button's handler gave it, not by its tag.
  const dead = "HTML BODY #app .on";
  expect(ofKind("normal")).toEqual([
    [dead, "normal", "experience.invalidClick", "", `{"id":"${dead}"}`, "1"],
  ]);
  expect(marketplace.records.find({ path: "/codetrack.1.3" }).at(-1)?.query).toMatch(/&net_t=&net_et=\w+/);
  expect(page.errors).toEqual([]);
});

test.each([
  ["markup", "https://pages.lumeria.com/wow/act/origin-week"],
  ["component", "https://pages.lumeria.com/wow/jinkou/act/index"],
])("an older %s page reports its phases and its navigation timing", async (_, url) => {
  const page = await openPage(url);
  // The event is repeated with each attempt, because phases recorded after one `blur` need another
  // to be sent.
  await eventually(async () => {
    // The code tracker sends what it has when the window loses the focus.
    await page.evaluate("dispatchEvent(new Event('blur'))");
    return delivered().map(([name, kind]) => `${name} ${kind}`);
  }).toEqual(
    expect.arrayContaining([
      "web-based-init timeStamp",
      "web-based-fs-data-avg time",
      "wb_render time",
      "web-based-render timeStamp",
      "web-based-fs-render-avg time",
      "timing perf",
    ]),
  );
});

test("only taps that change nothing count as invalid", async () => {
  // The link changes its own title when touched, which makes the tap a useful one; the paragraph
  // does nothing.
  const page = await openBarePage({
    device: "android",
    clock: "paused",
    before: "TES_SAMPLING = 0",
    scripts: ["tes"],
    body: `<p id="dead">Dead</p><input><a ontouchend="this.title = 'open'">Menu</a>`,
  });
  await page.evaluate(`ZEV.invalidClick();
    touch = (selector, type, pageX) => {
      const target = document.querySelector(selector);
      const changedTouches = [new Touch({ identifier: 1, target, pageX })];
      target.dispatchEvent(new TouchEvent(type, { bubbles: true, changedTouches }));
    }`);
  // The first case lies just inside both limits, with 29 px and 249 ms; 30 px or 250 ms are
  // already too much. A tap on the input doesn't count either, although nothing in the page
  // changes.
  const cases = [
    { selector: "p", px: 29, ms: 249, count: 1 },
    { selector: "p", px: 30, count: 0 },
    { selector: "p", ms: 250, count: 0 },
    { selector: "input", count: 0 },
    { selector: "a", count: 0 },
    { selector: "p", leaves: true, count: 0 },
  ];
  for (const each of cases) {
    const { selector, px = 0, ms = 0, leaves, count } = each;
    await page.evaluate(`touch("${selector}", "touchstart", 0)`);
    await page.clock.runFor(ms);
    await page.evaluate(`touch("${selector}", "touchend", ${px})`);
    // The verdict falls 600 ms after the touch. Stopping at 599 lets the page be hidden at the
    // last moment, which must still call the record off.
    await page.clock.runFor(599);
    if (leaves) await setHidden(page);
    await page.clock.runFor(1);
    expect(await queued(page), JSON.stringify(each)).toHaveLength(count);
  }
});

test("a click that leads away is valid, however late the next page", async () => {
  // The hanging answer keeps the old page alive after the click, long enough for a wrong verdict
  // to show.
  marketplace.faults.set("/next", { silent: "hang" });
  const page = await openBarePage({
    before: "TES_SAMPLING = 0",
    scripts: ["tes"],
    body: `<b>Dead</b><a href="/next">Next</a>`,
  });
  // While the browser waits for the next page, the driver can't ask this one.
  await page.evaluate(`ZEV.invalidClick(); ZEV.send = (name) => console.log(name);
    document.querySelector("b").click();
    setTimeout(() => document.querySelector("a").click(), 700);
    void setTimeout(() => console.log("end"), 1500);`);
  // The first click is judged at 600 ms, before the link is clicked at 700. A verdict on the link
  // would be due at 1300, ahead of "end" at 1500, so its absence here counts.
  await eventually(() => page.logs).toEqual(["HTML BODY B", "end"]);
});

test("an animation that is hidden, cancelled, removed or shorter than a frame leaves no frame loop and no record", async () => {
  const page = await openBarePage({
    clock: "paused",
    before: "TES_SAMPLING = 0",
    scripts: ["tes"],
    body: "<p></p>",
  });
  // The counter is installed after `animFPS()` has been called and sees frames requested from then
  // on through the global function.
  await page.evaluate(`ZEV.animFPS();
    frameCount = 0;
    const request = requestAnimationFrame;
    requestAnimationFrame = (callback) => { frameCount++; return request(callback); };
    p = document.querySelector("p");
    fire = (type, elapsedTime) =>
      p.dispatchEvent(new TransitionEvent(type, { bubbles: true, propertyName: "top", elapsedTime }));`);
  const ends = ["fire('transitioncancel')", "fire('transitionend', 0.01)", "fire('transitionend', 1)"];
  // "transitionend" with a full second is run twice, yet one record is expected at the end: the
  // same animation is not reported again.
  for (const end of ["hidden", ...ends, ends[2]!, "p.remove()"]) {
    await page.evaluate("fire('transitionstart')");
    await page.clock.runFor(160);
    await (end === "hidden" ? setHidden(page) : page.evaluate(end));
    await page.clock.runFor(1100);
    // The count is reset after a pause and watched for another 100 ms. A loop still running would
    // request a frame every 16 ms and show up here.
    await page.evaluate("frameCount = 0");
    await page.clock.runFor(100);
    expect(await page.evaluate("frameCount"), end).toBe(0);
  }
  const name = "HTML BODY P%transition%top";
  // Against the 59 frames expected for one second, 9 were counted, so 50 of 59 are missing, about
  // 0.85. The rate 62.5 is 1000 / 16, one frame per 16 ms of the paused clock.
  expect(await queued(page)).toEqual([[`${name}animFPS`, name, "animFPS", (59 - 9) / 59, 62.5]]);
});

test.each([
  { app: undefined, names: ["timing"] },
  { app: "app" as const, names: [] },
])("the navigation timing is sent outside the apps (app: $app)", async ({ app, names }) => {
  const page = await openBarePage({
    app,
    url: "https://www.vendaro.com/bare?token=hunter2",
    before: "Math.random = () => 0.5",
    scripts: ["tes"],
  });
  await page.evaluate("ZEV.entries()");
  await page.waitForFunction("window.tes_full_queue");
  expect((await queued(page)).map(([, name]) => name)).toEqual(names);
  // This record comes in both cases, inside an app and outside. The token in the page's address
  // has lost its value.
  const [navigation] = await queued(page, "tes_full_queue");
  expect(navigation).toMatchObject([
    "entriesperf",
    "entries",
    "perf",
    { name: "https://www.vendaro.com/bare?token=" },
  ]);
});
