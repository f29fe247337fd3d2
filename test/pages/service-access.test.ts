/*
 * Drives the service access page the way a visitor does: it presses the button of a "road" and
 * compares the steps that the page lists until the road ends in success or failure. Where a road
 * isn't enough, `call` uses the page's gateway client directly and collects what its callback
 * hears. Faults set on `marketplace` make the gateway refuse, fail or fall silent. Tokens live in
 * the page's cookies, so the order of calls matters: many tests take "First call" first, so that a
 * missing token doesn't add steps to the ones they are about.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import type { GatewayRequestParams } from "../../src/service/gateway/types.ts";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();
const address = "http://www.vendaro.com/service-access";
const gateway = "/h5/gatx.common.gettimestamp";

async function openPage() {
  const page = await newPage();
  await page.goto(address);
  return page;
}

const road = (page: Page, name: string) =>
  page.locator(".road", { has: page.getByText(name, { exact: true }) });

/** Presses a road's button; gives all its steps once it has ended. */
async function take(page: Page, name: string) {
  await road(page, name).getByRole("button").click();
  return stepsOf(page, name);
}

/**
 * Separate from `take` for the roads on which the visitor has to act between the press and the
 * end, such as a robot check or a sign-in. Texts are cut at the first comma or semicolon, which
 * drops details that vary; an answer `{"success":true,...}` is therefore compared as
 * `{"success":true`.
 */
async function stepsOf(page: Page, name: string) {
  await road(page, name).locator(".success, .failure").waitFor();
  return (await road(page, name).locator("li").allTextContents()).map((text) => text.replace(/[,;].*/, ""));
}

/** Calls the gateway from the page; gives all that the caller's only callback hears. */
const call = (page: Page, params: Partial<GatewayRequestParams>) =>
  page.evaluate(async (params) => {
    const heard: any[] = [];
    const all = { api: "gatx.common.getTimestamp", v: "1.0", ...params };
    // One callback takes successes and failures alike. Returning the whole list, not the last
    // answer, lets a test see a second call or none.
    await window.lib!.gatx!.H5Request(all, (answer) => heard.push(answer));
    return heard;
  }, params);

const sent = "Sent by JSONP";
const good = "Answer: SUCCESS::调用成功 (class 0)";
const done = expect.stringMatching(/^SUCCESS::调用成功 {"t":"\d+"}$/);

test("a visitor's calls, from the first one without a token", async () => {
  const page = await openPage();
  const noToken = "Answer: FAIL_SYS_TOKEN_EMPTY::令牌为空 (class -1)";
  // The first sending is refused for want of a token, and the client sends again by itself with
  // the one it has been given. An old token takes the same way round.
  expect(await take(page, "First call")).toEqual([sent, noToken, sent, good, done]);
  const oldToken = "Answer: FAIL_SYS_TOKEN_EXOIRED::令牌过期 (class -1)";
  expect(await take(page, "Old token")).toEqual([sent, oldToken, sent, good, done]);
  // No refusal here, because the token from the roads before is still good. Taken first, this road
  // would have two more steps.
  expect(await take(page, "POST")).toEqual(["Sent by POST", good, done]);
  const byXhr = "Sent by XHR";
  // The token held for this site doesn't serve the other one, so the round for a new token starts
  // again.
  expect(await take(page, "Another site's gateway")).toEqual([byXhr, noToken, byXhr, good, done]);
  expect(page.errors).toEqual([]);
});

test("a visitor drags the slider of the robot check, and the request goes through", async () => {
  const page = await openPage();
  // Gets the token out of the way, so that the robot check is the first refusal on this road.
  await take(page, "First call");
  await road(page, "Robot check").getByRole("button").click();
  const slider = page.frameLocator(".J_MIDDLEWARE_FRAME_WIDGET iframe").getByRole("slider");
  // Playwright gives the box relative to the main page even for an element in a frame, so the
  // page's mouse can use it as it is.
  const { x, y, width } = (await slider.boundingBox())!;
  await page.mouse.move(x + 20, y + 20);
  await page.mouse.down();
  // The knob is dragged in ten moves rather than one jump, ending 2 pixels inside the right edge
  // so that the pointer stays on the slider.
  await page.mouse.move(x + width - 2, y + 20, { steps: 10 });
  await page.mouse.up();
  expect(await stepsOf(page, "Robot check")).toEqual([
    sent,
    "Answer: RGV587_ERROR::SM::请完成验证 (class -1)",
    sent,
    good,
    done,
  ]);
  await expect(page.locator(".J_MIDDLEWARE_FRAME_WIDGET").count()).resolves.toBe(0);
});

test("the flood check takes the visitor away and back", async () => {
  const page = await openPage();
  await road(page, "Flood check").getByRole("button").click();
  await page.getByRole("link", { name: "继续访问" }).click();
  await page.waitForURL(address);
});

/**
 * Failures that the client states itself carry `retJson`, while an answer without a result has an
 * empty `ret` and carries `retType`. The two shapes aren't interchangeable in the checks.
 */
const failure = (text: string) => ({ ret: [text], retJson: -1 });
const noResult = expect.objectContaining({ ret: [], retType: -1 });
/**
 * Served as the JSONP script. It finds the waiting callback by the start of its name, since the
 * number behind it differs from call to call.
 */
const callsWithNull = "for (name of Object.keys(window)) if (/^gatxjsonp/.test(name)) window[name](null)";

test("whatever the gateway answers, the caller hears of it once, in the stated form", async () => {
  const page = await openPage();
  for (const [dataType, fault, expected] of [
    ["json", { answer: { body: "null" } }, noResult],
    ["json", { answer: { body: " " } }, noResult],
    ["json", { answer: { body: '{"ret":["SUCC' } }, failure("PARSE_JSON_ERROR::解析JSON失败")],
    ["json", { answer: { body: "<html>" } }, failure("PARSE_JSON_ERROR::解析JSON失败")],
    ["json", { answer: { status: 500 } }, failure("ABORT::接口异常退出")],
    ["json", { silent: "drop" }, failure("ABORT::接口异常退出")],
    ["jsonp", { answer: { body: callsWithNull } }, noResult],
    ["jsonp", { answer: { status: 500 } }, failure("ABORT::接口异常退出")],
    ["jsonp", { silent: "drop" }, failure("ABORT::接口异常退出")],
  ] as const) {
    marketplace.faults.set(gateway, fault);
    // Comparing with a list of one checks the count along with the content: a callback that is
    // called twice fails here, as does one that isn't called.
    expect(await call(page, { dataType }), `${dataType} ${JSON.stringify(fault)}`).toEqual([expected]);
  }
  expect(page.errors).toEqual([]);
});

test.each(["json", "jsonp"])(
  "a gateway that answers %s too late is told once, and its answer does no harm",
  async (dataType) => {
    const page = await newPage();
    // Installed before the page loads, so that the client's timeout runs on this clock and can be
    // skipped ahead instead of waited for.
    await page.clock.install();
    await page.goto(address);
    let answer!: () => void;
    const late = new Promise<void>((resolve) => {
      answer = resolve;
    });
    // Holds the request until `answer` is called. By then the client may have dropped it, and
    // continuing a dropped request can fail, hence the empty catch.
    await page.route(`**${gateway}/**`, async (route) => {
      await late;
      await route.continue().catch(() => {});
    });
    const asked = page.waitForRequest(`**${gateway}/**`);
    const heard = call(page, { dataType });
    // The clock may move only once the request is out; earlier, the timeout might not have been
    // set yet.
    await asked;
    await page.clock.fastForward(20_000);
    expect(await heard).toEqual([failure("TIMEOUT::接口超时")]);
    answer();
    await page.waitForFunction(() => !("gatxjsonp1" in window));
    expect(page.errors).toEqual([]);
  },
);

test("a token cookie that doesn't decode is replaced like any bad one", async () => {
  const page = await openPage();
  // `%E0` opens a sequence of three bytes and only two are there, so `decodeURIComponent` throws
  // on this value.
  await page.context().addCookies([{ name: "_m_h5_c", value: "%E0%A4", domain: ".vendaro.com", path: "/" }]);
  expect(await take(page, "Another site's gateway")).toContainEqual(done);
});

test("after five refusals the token cookies are gone", async () => {
  const page = await openPage();
  await take(page, "First call");
  // The fault has no limit on its number, so a new token doesn't help and the client has to give
  // up. The road before it made sure that there were cookies to remove.
  marketplace.faults.set(gateway, { refusal: "oldToken" });
  const [answer] = await call(page, {});
  expect(answer).toMatchObject({ retType: 1 });
  expect(await page.evaluate(() => document.cookie)).not.toContain("_m_h5_tk");
});

test("the module's client leaves for the limit page on demand", async () => {
  const page = await openPage();
  // A minimal module loader: it runs the factory at once and puts its exports on `window`. The
  // module must then export the very object that the page already has as `lib.gatx`, not a second
  // client.
  await page.evaluate(() => {
    Object.assign(window, {
      define: (_id: string, _dependencies: string[], factory: Function) => {
        const module = { exports: {} };
        factory(() => {}, module.exports, module);
        Object.assign(window, { exported: module.exports });
      },
    });
  });
  await page.addScriptTag({ url: "http://g.orvqcdn.com/@orvq/mui-gatx/2.4.16/index.js" });
  expect(await page.evaluate("exported === lib.gatx")).toBe(true);
  marketplace.faults.set(gateway, { refusal: "trafficLimit" });
  const left = page.waitForRequest(/lmrlimit/);
  // Leaving the page destroys the context in which the call is evaluated, so its rejection is
  // expected. The request to wait for is therefore registered beforehand.
  await call(page, { LimitFlood: { redirect: true } }).catch(() => {});
  expect((await left).url()).toBe(`https://pages.lumeria.com/wow/act/15995/lmrlimit?http_referer=${address}`);
});

test("a visitor signs in over the page, and the request goes through", async () => {
  const page = await openPage();
  await take(page, "First call");
  await road(page, "Sign-in").getByRole("button").click();
  await page.frameLocator(".J_MIDDLEWARE_FRAME_WIDGET iframe").getByRole("button", { name: "登录" }).click();
  expect(await stepsOf(page, "Sign-in")).toEqual([
    sent,
    "Answer: FAIL_SYS_SESSION_EXPIRED::请先登录 (class -1)",
    sent,
    good,
    'SUCCESS::调用成功 {"nick":"暖冬小站"}',
  ]);
  expect(await page.evaluate(() => window.lib!.login!.getUserNick!())).toBe("暖冬小站");

  // Signing out loads the page again. The wait is set up before the click, and the next road is
  // taken on the new page.
  const back = page.waitForEvent("load");
  await road(page, "Sign out").getByRole("button").click();
  await back;
  expect(await take(page, "Who is there?")).toEqual(["Nobody is signed in"]);
  expect(page.errors).toEqual([]);
});

test("the small sign-in page asks for its size and tells of the sign-in", async () => {
  const page = await openPage();
  await road(page, "Small sign-in page").getByRole("button").click();
  const frame = page.locator("#orvanta-login-box");
  await frame.contentFrame().getByRole("button").click();
  expect(await stepsOf(page, "Small sign-in page")).toContain("Signed in");
  expect(await frame.getAttribute("width")).toBe("300");
});

test("with the gateway down, the stored copy of its answer serves", async () => {
  const page = await openPage();
  const [, copy] = await take(page, "Stored copy");
  expect(copy).toBe('{"success":true');
  // Now the stored copy is of no use either, so the gateway's failure has to come through to the
  // caller.
  marketplace.faults.set("answers.orvqcdn.com", { answer: { body: "null" } });
  const [, failure] = await take(page, "Stored copy");
  expect(failure).toContain('{"api":"gatx.common.getTimestamp"');
});

const apps = {
  app: "Android 14 OrvqApp(VNDQ/10.30.0) Breezel/8.5.0",
  "payment app": "Android 14 OrvqApp(CVQ/10.3.0)",
};

test.each(Object.entries(apps))(
  "in the %s requests go over its bridge, and by the web when that fails",
  async (_, userAgent) => {
    const page = await newPage({ userAgent });
    await page.goto(address);
    const byBridge = "Sent by an app's bridge";
    expect(await take(page, "JSON")).toEqual([byBridge, good, done]);
    marketplace.faults.set("/-/container/gateway", { answer: { status: 500 } });
    const steps = await take(page, "JSON");
    // Step 1, the bridge's own failure, is left out of the comparison. The web has no token yet,
    // since the bridge needed none, so the refusal and second sending follow.
    expect([steps[0], ...steps.slice(2)]).toEqual([
      byBridge,
      "Sent by XHR",
      "Answer: FAIL_SYS_TOKEN_EMPTY::令牌为空 (class -1)",
      "Sent by XHR",
      good,
      done,
    ]);
    marketplace.faults.clear();
    // The bridge works again, but after its failure the client stays with the web on this page.
    // The token from the last road is kept, so one sending is enough.
    expect(await take(page, "JSON")).toEqual(["Sent by XHR", good, done]);
    expect(page.errors).toEqual([]);
  },
);

test("opened by hand, a page stays in the app wherever it goes, and the app signs the visitor in", async () => {
  const page = await openPage();
  await road(page, "Open as in the app").getByRole("button").click();
  await page.waitForURL(/as=app/);
  await road(page, "Sign-in").getByRole("button").click();
  await page.locator("#app-sign-in").getByRole("button", { name: "登录" }).click();
  expect(await stepsOf(page, "Sign-in")).toContain('SUCCESS::调用成功 {"nick":"暖冬小站"}');

  // Not awaited yet: the promise settles only when the visitor answers the dialog. The catch turns
  // the rejection into a value that can be compared.
  const outcome = page.evaluate(() => window.lib!.login!.goLoginAsync().catch((outcome) => outcome));
  await page.locator("#app-sign-in").getByRole("button", { name: "取消" }).click();
  expect(await outcome).toBe("CANCEL");

  await page.evaluate(() => {
    location.href = "http://pages.vendaro.com/act/winter";
  });
  // The script named the address without `as=app`; it has to be added on the way for the next page
  // to be in the app too.
  await page.waitForURL("http://pages.vendaro.com/act/winter?as=app");
  expect(await page.evaluate(() => window.Breezel!.isAvailable)).toBe(true);
});
