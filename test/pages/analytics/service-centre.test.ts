import { expect, test } from "vitest";
import { serviceActionLogkey as path } from "../../../src/shared/settings/analytics.ts";
import { openMarketplace } from "../../support/index.ts";

const { openBarePage, waitForRecords } = openMarketplace();

const url = "http://service.vendaro.com/help?q=refund#top";

test.each([
  ["the page logger", ["tallyx"]],
  ["an image request", []],
])("a session's actions arrive through %s", async (_, logger) => {
  const page = await openBarePage({
    url,
    device: "android",
    clock: "paused",
    cookies: { cna: "device", tracknick: "other", lgc: "%E6%A2%85" },
    head: "</head><body>",
    scripts: ["faultline2", ...logger, "x-tracker"],
  });
  const token = await page.evaluate(`XTracker.init({ appname: "help desk" });
    token = XTracker.bhr.startSession({ sessionType: "refund" });
    XLogTracker.record(token, { actionType: "a b", actionDescription: "opens" }); token`);
  expect(token).toMatch(/^[\da-e]+$/);
  await waitForRecords({ path });
  await page.clock.runFor(1500);
  await page.evaluate(`XLogTracker.record(token,
    { actionType: "send", actionDescription: "a&b", userAttrValue: 0, extraData: { xtOS: "own" } })`);
  const extra = {
    ...{ xtOS: "own", xtAvailScreen: "390x844", xtBroswer: "Chrome-126-126.0.0.0" },
    ...{ lastactiontype: "a%20b", duration: 1500 },
  };
  const [, second] = await waitForRecords({ path, method: "GET" }, 2);
  expect(second!.entries[0]!.gokey).toContain(
    "actiontype=send&actiondescription=a%26b&actionattrvalue=&actionattrdescription=&userattrvalue=0" +
      `&userattrdescription=&token=${token}&appname=help%20desk&lastactiontime=1000&timestamp=2500` +
      "&page=https%3A%2F%2Fservice.vendaro.com%2Fhelp&sessiontype=refund" +
      `&extradata=${encodeURIComponent(JSON.stringify(extra))}&nick=%E6%A2%85`,
  );
  expect(await page.evaluate("XTracker.qty.getAppName()")).toBe("help desk");
  expect(page.errors).toEqual([]);
});

test("each misuse ends with its message and no record", async () => {
  const page = await openBarePage({ scripts: ["x-tracker"] });
  const tokens =
    await page.evaluate(`const log = XLogTracker, action = { actionType: 1, actionDescription: 2 };
    XTracker.init("shop"); XTracker.init({}); log.initConfig(null); log.startSession(); log.startSessionWithToken({});
    log.startSessionWithToken({ token: "t" }); log.startSessionWithToken({ token: "t" });
    log.record("unknown", action); log.record("t", 5); log.record("t", {}); log.record("t", { ...action, window });
    log.record("t", action); log.initConfig({ appname: "a" }); log.initConfig({ appname: "b" });
    const before = log.getTokens().length; log.endSession("t"); [before, log.getTokens().length]`);
  expect(tokens).toEqual([1, 0]);
  const messages = [
    ...[
      "must object json",
      'contain "appname"',
      "必须传入业务所属appname",
      "请先使用",
      "必须传入token",
      "已有的token",
    ],
    ...["必须是对象", "必须指定", "不是标准的JSON", "请先使用", "正在覆写配置"],
  ];
  expect(page.logs).toEqual(messages.map((message) => expect.stringContaining(message)));
  expect(page.requestedUrls.join()).not.toContain(path);
});

test("a frozen configuration counts, and what can't be written out doesn't reach the page", async () => {
  const page = await openBarePage({ scripts: ["x-tracker"] });
  await page.evaluate(`XTracker.init(Object.freeze({ appname: "frozen" }));
    const token = XLogTracker.startSession(), deep = {};
    for (let at = deep, depth = 0; depth < 2e4; depth++) at = at.next = {};
    for (const extraData of [deep, {}]) XLogTracker.record(token, { actionType: "a", actionDescription: "b", extraData })`);
  const [record] = await waitForRecords({ path });
  expect(record!.entries[0]!.gokey).toContain("&appname=frozen&");
  expect(page.errors).toEqual([]);
});

test("the tagger marks elements and writes markup that a name can't break out of", async () => {
  const page = await openBarePage({ scripts: ["x-tracker"], body: "<p></p>" });
  const results = await page.evaluate(`const commands = {}, p = document.querySelector("p");
    XGvlqTracker.mergeCommand(commands);
    const write = (...params) => commands.attachTest({}, { params });
    const plain = [write("buy", ["a", "b"]), write("buy", []), write('x" onclick=run()')];
    XGvlqTracker.setPatternSpecName("data-name");
    [...plain, write("buy", 5, p), p.outerHTML]`);
  expect(results).toEqual([
    "tc-el-name=buy tc-el-attr=a,b",
    "tc-el-name=buy",
    'tc-el-name="x&#34; onclick=run()"',
    "",
    '<p data-name="buy" tc-el-attr="5"></p>',
  ]);
});
