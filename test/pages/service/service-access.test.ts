/*
 * Runs the scenarios of the service-access page and compares the steps it lists, from the way a
 * request was sent to the final outcome. run presses a scenario's button and reads the steps at
 * its end; where the visitor has to act in between, the tests press the button themselves and call
 * stepsOf later. Tokens and sign-ins last from one scenario to the next within a page, so the
 * order of the runs decides which refusals show up. Other tests cover the sign-in popup, the apps'
 * bridges and the fallback file.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { Sessions } from "../../../devserver/services/account/sessions.ts";
import { openMarketplace, passRobotCheck, robotCheckOverlay } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();
const url = "http://www.vendaro.com/service-access";

/**
 * The exact match matters: a loose one ignores case and would find "Sign-in" in "Small sign-in
 * page" too.
 */
const scenario = (page: Page, name: string) =>
  page.locator(".scenario", { has: page.getByText(name, { exact: true }) });

/** Presses a scenario's button; returns all its steps once it has ended. */
async function run(page: Page, name: string) {
  await scenario(page, name).getByRole("button").click();
  return stepsOf(page, name);
}

/**
 * The success or failure mark ends a scenario; read earlier, the list could be incomplete.
 */
async function stepsOf(page: Page, name: string) {
  await scenario(page, name).locator(".success, .failure").waitFor();
  // Each step is cut at its first comma or semicolon, so a fallback answer starting with
  // {"success":true, is compared as {"success":true without the rest.
  return (await scenario(page, name).locator("li").allTextContents()).map((text) =>
    text.replace(/[,;].*/, ""),
  );
}

const sent = "Sent by JSONP";
const good = "Response: SUCCESS::调用成功 (class 0)";
/**
 * The timestamp differs on each run, so just its form is checked.
 */
const done = expect.stringMatching(/^SUCCESS::调用成功 {"t":"\d+"}$/);

test("a visitor's requests, from the first one without a token", async () => {
  const page = await openPage(url);
  const noToken = "Response: FAIL_SYS_TOKEN_EMPTY::令牌为空 (class -1)";
  // The refusal for the lack of a token is followed by a second sending, and the scenario still
  // ends in success.
  expect(await run(page, "First call")).toEqual([sent, noToken, sent, good, done]);
  const oldToken = "Response: FAIL_SYS_TOKEN_EXOIRED::令牌过期 (class -1)";
  expect(await run(page, "Old token")).toEqual([sent, oldToken, sent, good, done]);
  // The runs before have left a good token, so no refusal comes first.
  expect(await run(page, "POST")).toEqual(["Sent by POST", good, done]);
  const byXhr = "Sent by XHR";
  // The token of the first gateway doesn't count here, so the refusal and the second sending
  // appear once more.
  expect(await run(page, "Another site's gateway")).toEqual([byXhr, noToken, byXhr, good, done]);
  expect(page.errors).toEqual([]);
});

test("a visitor drags the slider of the robot check, and the request goes through", async () => {
  const page = await openPage(url, { device: "android" });
  // Gets the token first, so that the robot check is the only refusal in the steps below.
  await run(page, "First call");
  // run would wait for the end of the scenario, which can't come before the slider has been
  // dragged.
  await scenario(page, "Robot check").getByRole("button").click();
  // The overlay's frame is as high as this long page.
  const slider = await robotCheckOverlay(page).getByRole("slider").boundingBox();
  expect(slider!.y + slider!.height).toBeLessThan(page.viewportSize()!.height);
  await passRobotCheck(robotCheckOverlay(page));
  expect(await stepsOf(page, "Robot check")).toEqual([
    sent,
    "Response: RGV587_ERROR::SM::请完成验证 (class -1)",
    sent,
    good,
    done,
  ]);
  await expect(page.locator(".J_MIDDLEWARE_FRAME_WIDGET").count()).resolves.toBe(0);
});

test("the flood check takes the visitor away and back", async () => {
  const page = await openPage(url);
  await scenario(page, "Flood check").getByRole("button").click();
  // The check replaces the whole page instead of covering it, so there are no steps to read, just
  // the way back.
  await page.getByRole("link", { name: "继续访问" }).click();
  await page.waitForURL(url);
});

test("a visitor signs in over the page, and the request goes through", async () => {
  const page = await openPage(url);
  await run(page, "First call");
  await scenario(page, "Sign-in").getByRole("button").click();
  await page.frameLocator(".J_MIDDLEWARE_FRAME_WIDGET iframe").getByRole("button", { name: "登录" }).click();
  expect(await stepsOf(page, "Sign-in")).toEqual([
    sent,
    "Response: FAIL_SYS_SESSION_EXPIRED::请先登录 (class -1)",
    sent,
    good,
    'SUCCESS::调用成功 {"nick":"暖冬小站"}',
  ]);
  expect(await page.evaluate(() => window.lib!.login!.getUserNick!())).toBe("暖冬小站");

  // Signing out reloads the page. The wait is set up before the press, or the load event could be
  // missed.
  const back = page.waitForEvent("load");
  await scenario(page, "Sign out").getByRole("button").click();
  await back;
  expect(await run(page, "Who is there?")).toEqual(["Nobody is signed in"]);
  expect(page.errors).toEqual([]);
});

test("one sign-in serves all that wait for it, also when the app does it", async () => {
  // Three requests at once, all needing a sign-in; a single press in a single popup has to answer
  // them all.
  const ask = `Promise.all([1, 2, 3].map(() => lib.gatx.loginRequest({ api: "gatx.user.getUserSimple" }).then(({ data }) => data.nick)))`;
  for (const app of [undefined, "app"] as const) {
    const page = await openPage(url, { app });
    // Not awaited here, since the calls can't settle before the button below is pressed.
    const nicks = app
      ? page.evaluate("Promise.all([1, 2].map(() => lib.login.goLoginAsync()))")
      : page.evaluate(ask);
    const popup = page.frameLocator(".J_MIDDLEWARE_FRAME_WIDGET iframe");
    await (app ? page.locator("#app-sign-in") : popup).getByRole("button", { name: "登录" }).click();
    expect(await nicks).toEqual(app ? ["SUCCESS", "SUCCESS"] : Array(3).fill("暖冬小站"));
    expect(page.errors).toEqual([]);
  }
});

/**
 * The button takes the outcome as its text, so a successful sign-in can be awaited as a button
 * named SUCCESS.
 */
const openOtherSite = async () => {
  const page = await openBarePage({
    url: "http://www.lumeria.com/bare",
    scripts: ["gatx", "login"],
    body: `<button onclick="lib.login.goLoginAsync().then((outcome) => (this.textContent = outcome), () => {})">买</button>`,
  });
  await page.getByRole("button", { name: "买" }).click();
  return page;
};

test("on another site, one sign-in is enough if the site has got its session, though the popup can't see one", async () => {
  const page = await openOtherSite();
  // Holding the popup's last page gives time to put the session in place between the press and the
  // end of the sign-in.
  const release = marketplace.faults.hold("loginend.html");
  await page.frameLocator("iframe").getByRole("button", { name: "登录" }).click();
  // Test pages come over HTTP, where browsers refuse cookies that frames of other sites may set.
  marketplace.state(Sessions).set("session", { nick: "小王" });
  await page
    .context()
    .addCookies([{ name: "_session_", value: "session", domain: ".lumeria.com", path: "/" }]);
  release();
  await page.getByRole("button", { name: "SUCCESS" }).waitFor();
  // The visitor is still on the same page, and the popup has gone without a second sign-in.
  expect([page.url(), await page.locator("iframe").count()]).toEqual(["http://www.lumeria.com/bare", 0]);
});

test("the small sign-in page asks for its size and reports the sign-in", async () => {
  const page = await openPage(url);
  await scenario(page, "Small sign-in page").getByRole("button").click();
  const frame = page.locator("#orvanta-login-box");
  await frame.contentFrame().getByRole("button").click();
  expect(await stepsOf(page, "Small sign-in page")).toContain("Signed in");
  // The width is read from the iframe element in the outer page, so it shows that the frame's wish
  // was carried out there.
  expect(await frame.getAttribute("width")).toBe("300");
});

test("with the gateway down, the fallback file serves", async () => {
  const page = await openPage(url);
  const [, fallback] = await run(page, "Fallback file");
  expect(fallback).toBe('{"success":true');
  // The file now arrives and is valid JSON but holds no answer, so the gateway's own failure has
  // to come through.
  marketplace.faults.set("answers.orvqcdn.com", { response: { body: "null" } });
  const [, failure] = await run(page, "Fallback file");
  expect(failure).toContain('{"api":"gatx.common.getTimestamp"');
});

/**
 * The keys complete the test's title. Only the first user agent names Breezel.
 */
const apps = {
  app: "Android 14 OrvqApp(VNDQ/10.30.0) Breezel/8.5.0",
  "payment app": "Android 14 OrvqApp(CVQ/10.3.0)",
};

test.each(Object.entries(apps))(
  "in the %s requests go over its bridge, and over H5 when that fails",
  async (_, userAgent) => {
    const page = await openPage(url, { userAgent });
    const byBridge = "Sent by an app's bridge";
    expect(await run(page, "JSON")).toEqual([byBridge, good, done]);
    marketplace.faults.set("/-/container/gateway", { response: { status: 500 } });
    const steps = await run(page, "JSON");
    // The step at index 1, between the bridge call and the first XHR, is left out of the
    // comparison.
    expect([steps[0], ...steps.slice(2)]).toEqual([
      byBridge,
      "Sent by XHR",
      "Response: FAIL_SYS_TOKEN_EMPTY::令牌为空 (class -1)",
      "Sent by XHR",
      good,
      done,
    ]);
    marketplace.faults.clear();
    // The bridge would work again, but after its failure this page stays with H5. The token is
    // there by now, so no refusal comes first.
    expect(await run(page, "JSON")).toEqual(["Sent by XHR", good, done]);
    expect(page.errors).toEqual([]);
  },
);

test("opened by hand, a page stays in the app wherever it goes, and the app signs the visitor in", async () => {
  const page = await openPage(url);
  await scenario(page, "Open as in the app").getByRole("button").click();
  await page.waitForURL(/as=app/);
  await scenario(page, "Sign-in").getByRole("button").click();
  await page.locator("#app-sign-in").getByRole("button", { name: "登录" }).click();
  expect(await stepsOf(page, "Sign-in")).toContain('SUCCESS::调用成功 {"nick":"暖冬小站"}');

  // Cancelling rejects the promise; catch turns the reason into a value that can be compared.
  const outcome = page.evaluate(() => window.lib!.login!.goLoginAsync().catch((outcome) => outcome));
  await page.locator("#app-sign-in").getByRole("button", { name: "取消" }).click();
  expect(await outcome).toBe("CANCEL");

  await page.evaluate(() => {
    // The address is given without as=app; the page has to add it on the way.
    location.href = "http://pages.vendaro.com/act/winter";
  });
  await page.waitForURL("http://pages.vendaro.com/act/winter?as=app");
  expect(await page.evaluate(() => window.Breezel!.isAvailable)).toBe(true);
});
