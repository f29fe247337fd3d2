/*
 * Makes the same analytics calls in a page, in workers that play app and mini-program hosts, and
 * checks what leaves each of them. The marketplace records both the HTTP requests and the calls to
 * a container's logger, and the tests compare these records with expectations assembled from
 * shared constants. A separate table loads the module into bare vm contexts to see which adapter
 * it picks from the globals. The remaining tests join the SDK to its page-enter wrapper, with and
 * without a container's bridge.
 */
import vm from "node:vm";
import { expect, test, vi } from "vitest";
import { eventually, openMarketplace } from "../../support/index.ts";

const { marketplace, openBarePage, waitForRecords } = openMarketplace();

const sdkModule = "@orvq/statora_universal/index";
const wrapperModule = "@orvq/statora_universal/page-enter";
const pageUrl = "https://m.vendaro.com/shop?spm=1.2.3.4";

/** What component code does, wherever it runs. */
const visit = `statora_universal.appendMetaInfo("statora-exdata", { ab: "b" });
  statora_universal.setPageSPM("a21", "shop");
  statora_universal.enter({ pageName: "home", pageUrl: "${pageUrl}" }, { room: "tea" });`;
/**
 * Kept apart from the visit so that a relaunched SDK can be given a click alone.
 */
const click = `statora_universal.record("/shop.item.click", "CLK", { item: 5 }, "POST");`;

/**
 * Opens a page that starts the SDK in a worker posing as the given host, and returns that worker
 * once it has sent its first message. Tests then evaluate their calls inside it.
 */
async function startIn(host: string) {
  const page = await openBarePage({
    url: "https://www.vendaro.com/bare",
    // The undeclared variable becomes a global, which lets the evaluate call below reach the
    // promise and wait for it.
    body: ({ scripts }) => `<script>started = new Promise((resolve) => {
      new Worker("/-/script-host?as=${host}&script=${scripts("statora_universal")}").onmessage = () => resolve();
    })</script>`,
  });
  await page.evaluate("started");
  // Playwright hears of workers by events of its own, which may come later than the page's
  // message.
  await eventually(() => page.workers()).toHaveLength(1);
  return page.workers()[0]!;
}

test("in a page, calls made before the page logger has loaded reach the collectors", async () => {
  const page = await openBarePage({
    head: '<meta name="statora-waiting" content="MAN">',
    scripts: ["statora_universal"],
    // The calls run before the script tag that brings tallyx, so they must be kept until it has
    // loaded.
    body: ({ scripts }) => `<script>${visit}${click}</script>
      <script src="${scripts("statora_universal", "tallyx")}"></script>`,
  });
  const [view] = await waitForRecords({ path: "/m.gif" });
  expect(view!.entries[0]).toMatchObject({ room: "tea", "spm-cnt": expect.stringMatching(/^a21\.shop\./) });
  const [record] = await waitForRecords({ path: "/shop.item.click", method: "POST" });
  // The number 5 arrives as text, and ab comes from the extra data that the visit set beforehand.
  expect(record!.entries[0]).toMatchObject({ gmkey: "CLK", item: "5", ab: "b" });
  // The question is asked after loading, when the moment for the waiting value has passed; it must
  // still be answered.
  const askedLate = `new Promise((resolve) => statora_universal.getMetaInfo("statora-waiting", resolve))`;
  expect(await page.evaluate(askedLate)).toBe("MAN");
  expect(await page.evaluate("statora_universal.getPageSPM()")).toEqual(["a21", "shop"]);
  expect(page.errors).toEqual([]);
});

const sender = { jsver: "statora_universal", lver: "4.8.2", _toGVLQ: "2" };
/**
 * Both follow from the visit: setPageSPM("a21", "shop") fills two places and leaves zeros in the
 * others, and the spm in the page URL becomes spm-url.
 */
const position = { "spm-cnt": "a21.shop.0.0", "spm-url": "1.2.3.4" };
const view = { room: "tea", url: pageUrl, functype: "page", funcId: "2001", isonepage: -1, scr: "0x0" };
/**
 * The gokey is ab=b&item=5, percent-encoded as a whole: the visit's extra data first, then the
 * click's own field.
 */
const record = {
  ...{
    functype: "ctrl",
    funcId: "2101",
    logkey: "/shop.item.click",
    gokey: "ab%3Db%26item%3D5",
    gmkey: "CLK",
  },
  ...{ urlpagename: "home", url: expect.any(String) },
};
/**
 * Adds what views and clicks have in common. The marks are what differs from one container to the
 * next.
 */
const params = (own: object, marks: object) => ({ ...own, ...sender, ...position, ...marks });
/**
 * The same parameters are expected under both param and params. The rows spread this first, so the
 * click's arg1 replaces the empty one.
 */
const inContainer = (own: object) => {
  const param = params(own, { natyx: "1", isThirdGroupAPI: "1" });
  return { name: "home", pageName: "home", arg1: "", arg2: "", arg3: "", param, params: param };
};

// Each row has the host, then the call expected for the page view, then the one for the click. A
// call is the logger's name followed by its arguments.
test.each<[string, unknown[], unknown[]]>([
  [
    "natyx",
    ["Gavello.enterEvent", "home", params(view, { natyx: "1" })],
    ["Gavello.customAdvance", "home", "2101", "/shop.item.click", "", "", params(record, { natyx: "1" })],
  ],
  [
    "natyx-in-mini-app",
    [
      "Gavello.commitgvlq",
      { ...inContainer(view), type: "enter", eventId: "-1", eventid: "-1", comName: pageUrl },
    ],
    [
      "Gavello.commitgvlq",
      { ...inContainer(record), type: "click", eventId: "2101", eventid: "2101", arg1: "/shop.item.click" },
    ],
  ],
  [
    "marketplace-app",
    [
      "my.callGavello",
      "commitgvlq",
      {
        ...{
          type: "enter",
          eventId: "2001",
          eventid: "-1",
          pageName: "home",
          name: "home",
          comName: pageUrl,
        },
        param: params(view, { rotemba: "1" }),
      },
    ],
    [
      "my.callGavello",
      "customAdvance",
      {
        ...{ type: "click", eventId: "2101", comName: "/shop.item.click", name: "home", pageName: "home" },
        ...{ arg1: "/shop.item.click", arg2: "", arg3: "", param: params(record, { rotemba: "1" }) },
      },
    ],
  ],
])("in %s the same calls reach the app's analytics", async (host, ...expected) => {
  await (await startIn(host)).evaluate(visit + click);
  const calls = await waitForRecords({ path: /^\/-\/container\/log\// }, 2);
  // The last segment of the path is the logger's name and the body holds the arguments. A path
  // ending in my.callGavello with "commitgvlq" first among its arguments thus matches the third
  // row.
  expect(calls.map(({ path, body }) => [path.split("/").pop(), ...JSON.parse(body).args])).toEqual(expected);
});

// The last column tells the body formats apart: JSON in the first host, form encoding in the other
// three.
test.each([
  ["payment-app", "my", /^\{"logtype":"2",/],
  ["wx", "wx", /^logtype=2&/],
  ["tt", "tt", /^logtype=2&/],
  ["swan", "swan", /^logtype=2&/],
])("in the host %s they leave as HTTP requests, with a device id", async (host, code, bodyForm) => {
  const worker = await startIn(host);
  await worker.evaluate(visit);
  const [view] = await waitForRecords({ host: "log.orvqlog.com", path: "/vx.gif" });
  // These three change from run to run, so they are read from the record and put into the expected
  // query. The pattern below checks the form of the id and the position.
  const { cna, cache, "spm-cnt": spm } = view!.entries[0]!;
  expect(`${cna} ${spm}`).toMatch(/^[\w-]{24} a21\.shop\.0\.0\.\w+$/);
  // Comparing the whole string also fixes the order of the fields and the fact that cna occurs
  // twice.
  expect(view!.query).toBe(
    `logtype=1&title=home&cna=${cna}&statora&_p_url=${encodeURIComponent(pageUrl)}&_p_ref=&_p_os=andr` +
      `&_p_scr=390x844&_p_pf=${code}&spm-cnt=${spm}&spm-url=1.2.3.4&spm-pre=&mini_app_id=2021&room=tea` +
      `&cna=${cna}&jsver=statora_universal&lver=4.8.2&rotemba=1&cache=${cache}`,
  );

  // A new launch finds the id in the host's storage.
  marketplace.faults.set("/eg.js", { response: { status: 500 } });
  // The id's endpoint now fails, so the same cna can only come from storage. The new instance
  // takes the old one's place under the global name, which the click uses.
  await worker.evaluate(`statora_universal = statora_universal.constructor.create(); ${click}`);
  const [record] = await waitForRecords({ host: "record.orvqlog.com", path: "/vx/shop.item.click" });
  expect(record).toMatchObject({ method: "POST", query: "", body: expect.stringMatching(bodyForm) });
  expect(record!.entries[0]).toMatchObject({ cna, gmkey: "CLK" });
  // The new instance never got the visit's extra data, so the gokey starts with item=5 and not
  // with ab=b.
  expect(decodeURIComponent(String(record!.entries[0]!.gokey))).toMatch(/^item=5&pc_i=&ps_i=&pu_i=&_p_url=/);
});

test("an error page in place of the device id is not taken for one", async () => {
  const body = '<meta content="text/html; charset=utf-8">';
  // Without this header the browser would withhold the body, and there would be no text to mistake
  // for an id.
  const headers = { "access-control-allow-origin": "*" };
  marketplace.faults.set("/eg.js", { response: { status: 502, body, headers }, times: 1 });
  await (await startIn("wx")).evaluate(visit);
  const [view] = await waitForRecords({ path: "/vx.gif" });
  // The page view goes out all the same, with an empty id.
  expect(view!.query).toContain("&cna=&");
});

const host = { getSystemInfo() {}, request() {} };
const inApp = (code: string) => ({ userAgent: `OrvqApp(${code}/10.0)` });

// The first row shows that a web page stays one even if it has a global my. In the Node rows, my
// without getSystemInfo, or a complete host under the name ks, isn't enough for a mini program.
test.each([
  ["Web", { window: { onload: null }, my: host, NatyxEnvironment: { platform: "Web" } }],
  ["rotemba", { window: {}, my: host, navigator: inApp("LMR") }],
  ["rotemba_coinvera", { my: { ...host, canIUse: () => false }, navigator: inApp("VNDQ") }],
  ["rotemba_coinvera", { my: host, navigator: inApp("maporaLite") }],
  ["Node", { my: { request() {} } }],
  ["Node", { ks: host }],
  ["Node", { window: null }],
])("the module chooses the adapter %s for %j", async (name, globals) => {
  const exports: Record<string, any> = {};
  // Stands in for an AMD loader. The factory gets undefined as its first argument, so a module
  // that called it while loading would throw.
  const define = (_id: string, factory: Function) => factory(undefined, exports);
  // The context has the language's built-ins and these globals only, so nothing of the test
  // process can sway the choice.
  const context = vm.createContext({ define, console: { error: vi.fn() }, ...globals });
  vm.runInContext((await marketplace.content.file("@orvq/statora_universal/4.8.2/index.js"))!, context);
  expect(exports.statora_universal._ENV).toBe(name);
  expect(exports.StatoraRotembaFrelmo.StatoraRotembaFrelmo).toBeTypeOf("function");
  // Two of the three Node rows pass no window, so there the module itself must have put one in
  // place.
  if (name === "Node") expect(context).toHaveProperty("window");
});

/**
 * Leaves the wrapper in a global named page, which later evaluate calls use.
 */
const wrap = `page = modules["${wrapperModule}"].createPageEnterWrapper(modules["${sdkModule}"].statora_universal);`;
const withWrapper = { modules: [sdkModule, wrapperModule] };

test("`launch` hands the page view to the progressive container", async () => {
  const url = "http://www.vendaro.com/bare?spm=a1.b2.c3.d4&k=1";
  const page = await openBarePage({ ...withWrapper, url, app: "tavrix", scripts: ["breezel"] });
  await page.evaluate(`${wrap} page.setPageSPM("a1", "b9"); page.launch(undefined, { autosend: "0" })`);
  const [call] = await waitForRecords({ path: /gavello\.pageEnter$/ });
  // The position set just before becomes spm-cnt, and the spm of the URL becomes spm-url. The name
  // and url lose the query, while _h5url keeps it.
  expect(JSON.parse(call!.body)).toEqual({
    pageName: "http://www.vendaro.com/bare",
    params: {
      ...{ _toGVLQ: 2, autosend: "0", url: "http://www.vendaro.com/bare", _h5url: url },
      ...{ "spm-cnt": "a1.b9.0.0", "spm-url": "a1.b2.c3.d4" },
    },
  });
  expect(await page.evaluate("tallyx_queue.length")).toBe(1);
});

test("without the container's bridge, `launch` goes through the page logger", async () => {
  const page = await openBarePage({
    ...withWrapper,
    head: '<meta name="statora-waiting" content="MAN">',
    before: "tavrix = { config: {} }",
    scripts: ["tallyx"],
  });
  await page.evaluate(`${wrap} page.sendPV(["a1", "b2"], { name: "home" })`);
  const [view] = await waitForRecords({ path: "/m.gif" });
  expect(view!.entries[0]).toMatchObject({ name: "home", "spm-cnt": expect.stringMatching(/^a1\.b2\./) });
  expect(page.logs).toContain("breezel is not ready, use tallyx launch api");

  // Neither a bridge that throws nor a position that is none costs the page view or the page's position.
  await page.evaluate("Breezel = { call() { throw new Error('no plugin') } }; page.launch(null, 'text')");
  await waitForRecords({ path: "/m.gif" }, 2);
  expect(await page.evaluate("page.getPageSPM()")).toEqual(["a1", "b2"]);
});
