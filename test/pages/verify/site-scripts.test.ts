/*
 * Runs three site scripts on otherwise bare pages and judges them from outside: by the URLs that a
 * page requests, the cookies it ends up with and the log entries that reach the marketplace. A
 * fault has to be in place before the request it is meant for, so each is set ahead of the step
 * that sends that request. Lists are compared whole, so an additional request, cookie or log entry
 * fails a test too.
 */
import { expect, test } from "vitest";
import { eventually, passRobotCheck, requested } from "../../support/index.ts";
import { openVerification } from "./support.ts";

const { marketplace, newPage, openBarePage, gotoBarePage, entries, logs } = openVerification();
const url = "https://www.vendaro.com/bare";

const openSeed = () => openBarePage({ url, scripts: ["sentrel-seed"] });

test("calls that come before the handler script share one check, and are told to send again", async () => {
  marketplace.faults.set("/1.0/?", { refusal: "robotCheck" });
  // Keeps the handler away until `release`, so that both calls below find the seed without it.
  const release = marketplace.faults.hold("sentrelSeedHandler.js");
  const page = await openSeed();
  // The promise is left in the global `results` and not awaited here: it can't settle before the
  // handler is released, which happens only after this call returns. One caller uses the returned
  // promise, the other the callback.
  await page.evaluate(`(async () => {
    const response = await (await fetch("/h5/gatx.common.gettimestamp/1.0/?v=1.0")).json();
    results = Promise.all([sentrelSeed.check(response), new Promise((done) => sentrelSeed.check(response, "", done))]);
  })()`);
  release();
  await passRobotCheck(page.frameLocator("#sentrel-dialog-content"));
  expect(await page.evaluate("results")).toEqual(Array(2).fill({ valid: false, data: { needResend: true } }));
});

test("a response may name a handler script on our hosts only; a failed load is logged and tried again", async () => {
  const page = await openSeed();
  // Turns a rejection into a value, so that a failed check can be compared like a result.
  const check = (jsPath: string) =>
    page.evaluate(
      `sentrelSeed.check({ ret: "FAIL_SYS_LIMIT", jsPath: "${jsPath}" }).catch((result) => result)`,
    );
  marketplace.faults.set("/9.9.9/", { response: { status: 404 }, times: 1 });
  const first = check("//g.orvqcdn.com/sd/sentrel/9.9.9/sentrelSeedHandler.js");
  await eventually(() => logs("sentrel")).toMatchObject([
    { msg: expect.stringMatching(/^function:loadJS.*9\.9\.9.*;v:1\.1\.0$/) },
  ]);
  expect(await Promise.all([first, check("")])).toEqual([{ valid: false }, { valid: false }]);

  // A reload starts with a fresh seed but keeps `requestedUrls`, so the counts below cover both
  // halves of the test.
  await page.reload();
  // This host begins with the name of an allowed one: comparing only the beginning would let it
  // through.
  await check("//g.orvqcdn.com.evil.example/a.js");
  expect(requested(page, "//g.orvqcdn.com.evil")).toEqual([]);
  expect(requested(page, "/sd/sentrel/1.1.1/sentrelSeedHandler.js")).toHaveLength(1);
});

test("which pages get the common script, and which send the probe", async () => {
  const page = await newPage();
  // `before` runs ahead of the loader; a `version` of undefined means that no common script may be
  // requested. A version in the URL replaces 2.5.1 if it is well formed: `3.0.12` is taken,
  // `1.2.3/../x` is not.
  for (const [url, before, version, hasProbe] of [
    ["https://www.vendaro.com/a", "", "2.5.1", true],
    ["https://www.vendaro.com/a?_set_snrq_v_=3.0.12", "", "3.0.12", true],
    ["https://www.vendaro.com/a#_set_snrq_v_=2.4.9", "", "2.4.9", true],
    ["https://www.vendaro.com/a?from=https://crm.adlume.com/", "", undefined, true],
    ["https://www.vendaro.com/a?back=/punish", "", "2.5.1", false],
    ["https://www.vendaro.com/a?_set_snrq_v_=1.2.3/../x", "", "2.5.1", true],
    ["https://www.vendaro.com/b", "sentrelCommon = {}", undefined, true],
    ["https://www.vendaro.com/c#tavrix_header=1&loadsentreljs", "sentrelCommon = {}", "2.5.1", false],
    ["https://service.vendaro.com/a", "document.cookie = 'xlly_s=1'", undefined, false],
    ["https://service.vendaro.com/b", "document.cookie = 'debug=loadsentreljs'", "2.5.1", true],
  ] as const) {
    // The rows share one page, and cookies such as `xlly_s` or `debug` would decide the rows after
    // them.
    await page.context().clearCookies();
    page.requestedUrls.length = 0;
    await gotoBarePage(page, { url, before, scripts: ["sentrel-loader"] });
    const common = version ? [`https://g.orvqcdn.com/sd/sentrel/${version}/sentrelCommon.js`] : [];
    expect(requested(page, "/sentrelCommon.js"), url).toEqual(common);
    expect(requested(page, "/rp?ext=51&data=jm_null&random=").length > 0, url).toBe(hasProbe);
  }
});

test("the common script gets five attempts; the probe's response sets the cookie that holds back the next", async () => {
  // Without `times` the fault stays, so every attempt fails.
  marketplace.faults.set("/sentrelCommon.js", { response: { status: 500 } });
  const page = await openBarePage({
    url: `${url}?token=t1`,
    scripts: ["sentrel-loader"],
    cookies: { cna: "device1" },
  });
  // Attempts may still be under way before this entry arrives, so they are counted after it.
  await eventually(() => logs("sentrel-fast").filter(({ code }) => code === "1")).toHaveLength(1);
  expect(requested(page, "/sentrelCommon.js")).toHaveLength(5);
  expect(await page.context().cookies()).toContainEqual(
    expect.objectContaining({ name: "xlly_s", value: "1", domain: ".vendaro.com", sameSite: "None" }),
  );
  await page.reload();
  // One entry for two loads: the cookie kept the second probe back. `jm_` is followed by the `cna`
  // cookie, and the token's value `t1` is gone from the address.
  expect(entries(/^\/rp$/)).toMatchObject([
    { data: "jm_device1", href: `${url}?token=`, protocol: "https:" },
  ]);
});

test("the cookie probe falls back to a plain cookie, and logs when there is none", async () => {
  // Plain http matters here: browsers refuse `SameSite=None` without `Secure`, and `Secure`
  // cookies from such a page.
  const bare = { url: "http://a.b.vendaro.com/", scripts: ["sentrel-cookie-probe"] };
  const page = await openBarePage({
    ...bare,
    before: "document.cookie = 'x5secdata=1;domain=b.vendaro.com'",
  });
  // The list has to match in length, so the `x5secdata` set beforehand must be gone as well.
  expect(await page.context().cookies()).toMatchObject([
    { name: "xlly_s", value: "2", domain: ".vendaro.com" },
  ]);
  await gotoBarePage(page, {
    ...bare,
    before: `Object.defineProperty(document, "cookie", { get: () => "", set() {} })`,
  });
  await eventually(() => logs("spl")).toMatchObject([
    { code: "13", msg: expect.stringMatching(/^nwxlly_s=1;maxAge=259200;(.*__){3}xlly_s=2/) },
  ]);
});
