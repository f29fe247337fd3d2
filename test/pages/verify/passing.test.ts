/*
 * Takes visitors through the checks and follows them to what comes after: back to the protected
 * page, on to the security site, into a mini-program, or to a new check. The tests open a page or
 * an overlay, answer with a drag, a click or a code, and wait for the page or request behind it.
 * Some reach into the server's `Checks` state to end a check, read its solution or issue a pass,
 * which works because browser and test share one marketplace. Faults stand in for bad answers and
 * slow lines, and the step reports show how often a check page has loaded.
 */
import { expect, test } from "vitest";
import type { Fault } from "../../../devserver/server/faults.ts";
import { Checks } from "../../../devserver/services/verification/checks.ts";
import { identityCode } from "../../../devserver/services/verification/identity-check.ts";
import { dragSlider, eventually, passRobotCheck, requested, robotCheckOverlay } from "../../support/index.ts";
import {
  feedbackUrl,
  openVerification,
  protectedUrl,
  requestSucceeds,
  seesProtectedPage,
} from "./support.ts";

const { marketplace, newPage, openPage, openCheck, openOverlay, checkUrl, entries, steps, logs } =
  openVerification();
const slider = { action: "captcha" };
/**
 * Part of the slide request's URL. It serves as the key for faults and as plain text to look for
 * in requested URLs, so it has to remain a literal substring.
 */
const slideEndpoint = "_/slide?";

test.each(["android", "desktop"] as const)(
  "%s: a drag passes the slider, and the visitor is back",
  async (device) => {
    // This "platform" is the campaign page's own, and names no mini-program.
    const url = "https://pages.vendaro.com/act/winter?spm=a.b&platform=h5#top";
    marketplace.faults.set("pages.vendaro.com/act/winter", { verification: slider });
    const page = await openPage(url, { device, locale: "zh-CN" });
    await page.getByText("亲，请拖动下方滑块完成验证").waitFor();
    expect(await page.title()).toBe("验证码拦截");
    await eventually(() => logs("punish-page")).toContainEqual(
      expect.objectContaining({
        c2: "0.1.36",
        msg: "新版处置模板 sentrel通用 captcha",
        uid: expect.stringMatching(/^\w{32}__1\.1\.1$/),
      }),
    );
    await passRobotCheck(page);
    await page.getByText("今日必抢").waitFor();
    // The whole URL is compared, so the query and the fragment must both survive the check.
    expect(page.url()).toBe(url);
    expect(steps()).toEqual(["loadPageSuccess", "setCookieSuccess"]);
    expect(page.errors).toEqual([]);
  },
);

test("short drags are noted in the feedback link; a robot's drag gets a new check, the third the wait notice", async () => {
  const page = await openPage(`${protectedUrl}?hmxqLanguage=ru_RU`);
  await dragSlider(page, { share: 0.3 });
  await dragSlider(page, { share: 0.6 });
  // Each short drag adds its own code, so two of them give 300,300 with the comma encoded as %2C.
  // The check itself stays the same.
  expect(await feedbackUrl(page)).toMatch(/&type=1&hmxqInitSuccess=true&errorcode=300%2C300$/);
  await eventually(steps).toEqual(["loadPageSuccess", "verifyFail", "verifyFail"]);

  const secdata = () => page.evaluate("_config_.SECDATA");
  for (let drags = 0; drags < 3; drags++) {
    const before = await secdata();
    await dragSlider(page, { steps: 1 });
    // Each robot's drag must bring a check with a new identifier. Waiting for the change also
    // keeps the next drag from hitting the old slider. The language comes from the first URL and
    // has to be carried along through all three.
    await eventually(secdata).not.toBe(before);
    expect(await page.evaluate("_render_config_.humanixLanguage")).toBe("ru_RU");
  }
  await page.getByText("Please try again.").waitFor();
  // The new check takes the place of the old one instead of being added beside it.
  expect(await page.locator("#sentrel-punish").count()).toBe(1);
  expect(await page.context().cookies()).not.toContainEqual(expect.objectContaining({ name: "x5sec" }));
});

test("a check that the server has forgotten leads to a new one, and from there back", async () => {
  const page = await openPage(protectedUrl);
  const checks = marketplace.state(Checks);
  // Ends the check on the server while the page still shows it, so the drag is an answer to
  // something the server no longer knows.
  checks.end(checks.find(await page.evaluate("_config_.SECDATA"))!);
  await dragSlider(page);
  await page.waitForURL(/\/act\/deals\/_____qzd_____\/punish\?x5secdata=\w+$/);
  await passRobotCheck(page);
  await seesProtectedPage(page);
});

// An error status, a body that is no answer, a plain refusal and a dropped connection must all end
// alike: the page at the same URL loads again and shows a check, which gives the second
// `loadPageSuccess`, and no script error is left behind.
test.each<Fault>([
  { response: { status: 500, headers: {} } },
  { response: { body: "<html>", headers: {} } },
  { response: { body: "Deny from x5", headers: {} } },
  { silent: "drop" },
])("after a slide with %j the server asks again", async (fault) => {
  marketplace.faults.set(slideEndpoint, fault);
  const page = await openPage(protectedUrl);
  await dragSlider(page);
  await eventually(steps).toEqual(["loadPageSuccess", "loadPageSuccess"]);
  expect([page.url(), page.errors]).toEqual([protectedUrl, []]);
});

test("a page can ask the next check of its own tab to return at once", async () => {
  const page = await newPage();
  // Storage belongs to an origin and has to be filled before the page's own scripts run, so this
  // is done by an init script and not after the load.
  await page.addInitScript("localStorage.closeReturn = 1");
  await page.goto(protectedUrl);
  await page.getByRole("slider").waitFor();
  // The slider was still shown with `closeReturn` set. After the tab's own storage names an
  // address, a reload goes there instead of asking again.
  await page.evaluate("sessionStorage.x5referer = 'https://www.vendaro.com/'");
  await page.reload();
  await page.waitForURL("https://www.vendaro.com/");
});

test("a drag in a tunnel counts once the line is back", async () => {
  const page = await openPage(protectedUrl);
  // The widget has to be there before the line is cut, or there would be nothing to drag.
  await page.getByRole("slider").waitFor();
  await page.context().setOffline(true);
  const failure = page.waitForEvent("requestfailed", (request) => request.url().includes(slideEndpoint));
  await dragSlider(page);
  // Waits until the request has really failed. Only one drag is made, so reaching the protected
  // page shows that the page has sent the answer again by itself.
  await failure;
  await page.context().setOffline(false);
  await seesProtectedPage(page);
});

test.each([
  ["captchacapslide", "capslide init success"],
  ["captchascene", "capscratch init success"],
])("%s: a miss is reported, a hit passes", async (action, message) => {
  const page = await openPage(`${protectedUrl}?check=${action}`, { device: "android" });
  await dragSlider(page, { share: 0.2 });
  await page.getByText("try again").waitFor();
  expect(await feedbackUrl(page)).toMatch(/&hmxqInitSuccess=true&verifyFail=true$/);
  // The solution is read after the miss, through the identifier now on the page, so it belongs to
  // the check that is shown. It is a percentage: a solution of 65 means a drag of 0.65 of the way.
  const { solution = 0 } = marketplace.state(Checks).find(await page.evaluate("_config_.SECDATA"))!;
  await dragSlider(page, { share: solution / 100 });
  await seesProtectedPage(page);
  // The list is in alphabetical order, not in the order of events: the miss came before the pass,
  // yet `verifyFail` stands last.
  expect(steps()).toEqual(["initSuccess", "loadPageSuccess", "setCookieSuccess", "verifyFail"]);
  expect(entries(/report$/)).toContainEqual(expect.objectContaining({ msg: message }));
});

test("the quiz returns without a look at the cookie", async () => {
  const page = await openPage(`${protectedUrl}?check=captchanlp`);
  await page.getByAltText("honey").click();
  await page.getByText("try again").waitFor();
  await page.getByAltText("orange").click();
  await seesProtectedPage(page);
  // The list has no `setCookieSuccess`, unlike those of the sliders: a right answer here leads
  // straight back.
  await eventually(steps).toEqual(["initSuccess", "loadPageSuccess", "verifyFail"]);
});

test.each([
  ["on a phone", { device: "android" }],
  ["in a window of a dialog's size", { device: "desktop", viewport: { width: 420, height: 320 } }],
] as const)("%s the identity check leads back", async (_, options) => {
  const page = await openPage(`${protectedUrl}?check=captchavi`, { ...options, waitUntil: "commit" });
  // In the small desktop window the identity check is in a frame, while on the phone it is the
  // page itself, so the fields are looked up from different roots.
  const check = options.device === "desktop" ? page.frameLocator(".iframe-box") : page;
  await check.getByRole("textbox").fill(identityCode);
  await check.getByRole("button").click();
  await seesProtectedPage(page);
});

test("a link that someone copied after their identity check leads others to the check and back", async () => {
  // `jumpReturn=true` is the mark that a URL carries on the way back from an identity check. This
  // visitor has the mark but no pass, so it must not count as one. Afterwards it is gone from the
  // URL, while the other parameters remain.
  const page = await openPage(`${protectedUrl}?a=1&jumpReturn=true&check=captchavi#b`, {
    device: "android",
    waitUntil: "commit",
  });
  await page.getByRole("textbox").fill(identityCode);
  await page.getByRole("button").click();
  await seesProtectedPage(page);
  expect(page.url()).toContain(`${protectedUrl}?a=1&check=captchavi`);
});

test("a host page's cookie check of a response without a pass throws, and still returns", async () => {
  const page = await openPage(protectedUrl, { clock: "running" });
  await page.getByRole("slider").waitFor();
  // A request that was never sent carries no pass, so the check rejects. The page must not be
  // stuck after that: 5 seconds later on its clock it loads again, which the second
  // `loadPageSuccess` shows.
  const check = page.evaluate("wardeloPunish.utils.checkCookie(new XMLHttpRequest(), _config_)");
  await expect(check).rejects.toThrow("no x5sec");
  await page.clock.fastForward(5000);
  await eventually(steps).toEqual(["loadPageSuccess", "loadPageSuccess"]);
});

test("a pass that comes only in the header is written; a report that outlasts the watchdog closes nothing twice", async () => {
  const pass = marketplace.state(Checks).issuePass();
  // The cookie comes in a header of its own, which the browser doesn't store by itself, so the
  // page's script has to write it. The "old" cookie set below makes sure that the mere presence of
  // an `x5sec` cookie proves nothing.
  marketplace.faults.set(slideEndpoint, { response: { headers: { "snrq-x5sec": `x5sec=${pass};Path=/` } } });
  const releaseReport = marketplace.faults.hold("type=setCookieSuccess");
  const page = await openPage(protectedUrl, { clock: "running", cookies: { x5sec: "old" } });
  const reported = page.waitForRequest(/setCookieSuccess/);
  await dragSlider(page);
  // The order from here on matters. The report is on its way but held, so the page is still
  // waiting for it when the clock jumps.
  await reported;
  const releasePage = marketplace.faults.hold("/act/deals");
  const reloading = page.waitForRequest(protectedUrl);
  // Not awaited yet, because the jump sets off a reload that is itself held. The report is
  // released while that reload is pending, and its late end must not start another navigation or
  // disturb this one. Only then may the page through.
  const watchdog = page.clock.fastForward(5000);
  await reloading;
  releaseReport();
  await eventually(steps).toContain("setCookieSuccess");
  releasePage();
  await watchdog;
  await seesProtectedPage(page);
});

test("a browser that refuses cookies is reported, and asked again", async () => {
  const page = await openPage(protectedUrl);
  await eventually(steps).toEqual(["loadPageSuccess"]);
  await page.context().clearCookies();
  // Reading gives an empty string and writing does nothing, so whatever the script tries to store
  // is lost.
  await page.addInitScript(`Object.defineProperty(document, "cookie", { get: () => "", set() {} })`);
  marketplace.faults.set(slideEndpoint, { response: { headers: { "snrq-x5sec": "x5sec=new;Path=/" } } });
  await page.reload();
  await eventually(() => feedbackUrl(page)).toContain("&cookieDisabled=true");
  await dragSlider(page);
  // Other reports may come in between and the order is open, so only the presence of these two is
  // required.
  await eventually(() => entries(/report$/).map(({ msg }) => msg)).toEqual(
    expect.arrayContaining(["Third-party cookies disabled", "Set cookie fail,x5sec:new"]),
  );
  await eventually(logs).toContainEqual(expect.objectContaining({ code: "14", msg: "setCookie写入失败;" }));
});

test.each(["android", "desktop"] as const)(
  "%s: in the gateway's overlay a pass sends the request again",
  async (device) => {
    const page = await openOverlay(slider, { device });
    const overlay = robotCheckOverlay(page);
    await dragSlider(overlay, { steps: 1 });
    await overlay.getByText("try again").waitFor();
    await passRobotCheck(overlay);
    // In an overlay the visitor never leaves the page. What counts is that the request which had
    // called up the check is repeated and now succeeds.
    await requestSucceeds(page);
    expect(page.errors).toEqual([]);
  },
);

test("without `ancestorOrigins`, a frame that has gone on to another check still finds its parent", async () => {
  const { content } = marketplace;
  const { file } = (await content.manifest()).scripts.find(({ id }) => id === "punishpage")!;
  // Renaming the property in the served script makes it undefined on reading, as in a browser that
  // lacks it. The changed script has to be in place before the overlay opens.
  const body = String(await content.file(file)).replaceAll("ancestorOrigins", "unknownToThisBrowser");
  marketplace.faults.set(file, { response: { body } });
  const page = await openOverlay(slider, { device: "desktop" });
  const overlay = robotCheckOverlay(page);
  const checks = marketplace.state(Checks);
  // Ending the check makes the frame go on to another one. From then on its referrer is its own
  // former page and no longer names the parent, so the program must know the parent in some other
  // way.
  checks.end(checks.find(await overlay.locator("[name=x5secdata]").inputValue())!);
  await dragSlider(overlay);
  await eventually(steps).toEqual(["loadPageSuccess", "loadPageSuccess"]);
  await passRobotCheck(overlay);
  await requestSucceeds(page);
});

test("closing the overlay's page is no pass, also when the page has a frame of its own", async () => {
  const page = await openOverlay(
    { action: "deny", config: { showCenterClose: true } },
    { device: "android" },
  );
  const button = robotCheckOverlay(page).getByRole("button", { name: "I see" });
  // Gives the overlay's document a child frame, as it would have when it frames an identity check,
  // so that the mere presence of one can't be taken for a pass.
  await button.evaluate(() => document.body.append(document.createElement("iframe")));
  await button.click();
  await eventually(() => page.evaluate("messages")).toEqual([
    { type: "child", content: '{"sm3Token":"not-send"}' },
  ]);
  // The caller of the request has to hear of the failure too, and not be left waiting.
  await eventually(() => page.evaluate("window.outcome")).toContain("RGV587_ERROR::SM");
});

test("a desktop dialog frames the identity check, and listens to that frame only", async () => {
  const page = await openOverlay({ action: "captchavi" }, { device: "desktop" });
  const overlay = robotCheckOverlay(page);
  const check = overlay.frameLocator(".iframe-box");
  await check.getByRole("textbox").fill(identityCode);
  // Two messages with the right text from wrong senders: this one from the parent, the next from
  // the overlay's own window. Neither may be taken for the identity check's success. Only the
  // framed check's own message counts, so in the end the parent has had just one.
  await page.evaluate(`frames[0].postMessage("smToken", "*")`);
  await overlay.locator("body").evaluate(() => postMessage("smToken", "*"));
  await check.getByRole("button").click();
  await requestSucceeds(page);
  expect(await page.evaluate("messages.length")).toBe(1);
});

test("a phone's overlay, which can't read the top window's URL, still leads to the identity check", async () => {
  const page = await openOverlay({ action: "captchavi" }, { device: "android" });
  const entry = () => page.requestedUrls.find((url) => url.includes("/viurl?"));
  await eventually(entry).toContain("entrance=h5");
  // The return address is nested. The outer parameter holds a URL without a scheme, hence the
  // added `https:`, and in it `originalUrl` leads to the site with the mark for the way back.
  const returnPoint = new URL(entry()!).searchParams.get("snrqOriginalUrl");
  expect(new URL(`https:${returnPoint}`).searchParams.get("originalUrl")).toMatch(
    /vendaro\.com\/.*jumpReturn=true$/,
  );
  expect(page.errors).toEqual([]);
});

test("an overlay that may not move the top window takes the identity check alone", async () => {
  const page = await openOverlay(slider, { device: "android" });
  const overlay = robotCheckOverlay(page);
  const id = await overlay.locator("[name=x5secdata]").inputValue();
  // Changes the kind of the existing check on the server. The frame still shows the slider until
  // it loads again under the same identifier.
  marketplace.state(Checks).find(id)!.action = "captchavi";
  await page.addInitScript(
    "velmor = { use: (id, run) => run({ initListener() {}, send: ({ type }) => console.log(type) }) }",
  );
  await overlay.owner().evaluate((frame: HTMLIFrameElement) => {
    // Sandbox flags only apply from the next navigation, so the source is changed as well to force
    // one. Navigation of the top window is not among the permissions, which leaves the frame to
    // show the identity check itself.
    frame.sandbox.add("allow-scripts", "allow-same-origin", "allow-forms");
    frame.src += "&sandboxed";
  });
  await overlay.getByRole("textbox").fill(identityCode);
  await overlay.getByRole("button").click();
  await requestSucceeds(page);
  expect(page.logs).toContain("msg:validateSuccess@wardelo");
});

test("a mini-program is handed the pass, and told when there is none", async () => {
  const page = await openPage(`${protectedUrl}?platform=my`, { device: "android", app: "mini-program" });
  await dragSlider(page);
  await eventually(() => entries(/my\.navigateBack/)).toHaveLength(1);
  const cookie = (await page.context().cookies()).find(({ name }) => name === "x5sec");
  // The token handed over has to be the very value of the cookie, as the mini-program has no other
  // source for it in this message.
  expect(entries(/my\.postMessage/)).toEqual([
    { data: { success: true, token: cookie?.value, expire: expect.any(Number) } },
  ]);

  await page.addInitScript("swan = { webView: { postMessage: ({ data }) => (told = data) } }");
  // This check only closes and gives no pass. The bridge still gets a message, with `success:
  // false`, so that the program doesn't wait in vain.
  await page.goto(`${protectedUrl}?platform=swan&check=close`);
  expect(await page.evaluate("told")).toEqual({ success: false });
});

test.each(["android", "desktop"] as const)(
  "a mini-program on %s whose bridge comes after the page is handed the pass as well",
  async (device) => {
    const page = await openPage(`${protectedUrl}?platform=wx`, { device });
    // The bridge appears only after the page has loaded, so it must be looked for when the pass
    // comes and not just once at the start.
    await page.evaluate(
      "wx = { miniProgram: { postMessage: ({ data }) => (told = data), navigateBack() {} } }",
    );
    await dragSlider(page);
    await eventually(() => page.evaluate("window.told")).toMatchObject({ success: true });
  },
);

test("the native component hears of the drag over the bridge, and finds the pass at the security site", async () => {
  const custom = { sleepSubmit: true, sleepTime: 0.2 };
  const page = await openPage(checkUrl({ ...slider, custom }, "native=1"), { device: "android", app: "app" });
  await passRobotCheck(page);
  await page.getByRole("heading", { name: "验证通过" }).waitFor();
  expect(page.url()).toBe("https://sec.vendaro.com/");
  await eventually(() => entries(/sdrp$/)).toEqual([
    { x5secdata: expect.any(String), ts: expect.any(String) },
  ]);
});

// These parameters mean something in the URL of a check. Here they belong to the protected page,
// so they may change neither the kind of check nor the feedback link nor the way back.
test.each([
  "alternative=1",
  "native=1&next=https://sec.tokaria.com/",
  "action=upgrade&pc=1&uuid=u1&origin=https://www.lumeria.com/",
  "platform=my",
  "back=/_____qzd_____/punish",
])("a protected page's own ?%s tells nothing of the check", async (query) => {
  const page = await openCheck(slider, { query: `?${query}`, device: "desktop" });
  expect(await page.locator("main").getAttribute("class")).toBe("sentrel-punish captcha pc");
  expect(await feedbackUrl(page)).toMatch(/^https:\/\/verify\.vendaro\.com.*x5secdata=\w{32}&type=1/);
  // The identifier is the configured one also in the row with `uuid=u1`.
  expect(await page.evaluate("_render_config_.uuidOrigin === _config_.HMXQTOKENSTR")).toBe(true);
  await passRobotCheck(page);
  await seesProtectedPage(page);
  expect(page.url()).toBe(`${protectedUrl}?${query}`);
});

// The same `native=1` counts here because the page is open in the app; on a plain desktop, in the
// table above, it is ignored. The fragment mark works on a phone without the app, and `pc_native`
// is the desktop's. `next` picks another security site, otherwise it is `sec.vendaro.com`.
test.each([
  ["?native=1", { device: "android", app: "app" }, "sec.vendaro.com"],
  ["?native=1&next=https%3A%2F%2Fsec.tokaria.com%2F", { device: "android", app: "app" }, "sec.tokaria.com"],
  ["#/?qzd_hmxq=1", { device: "android" }, "sec.vendaro.com"],
  ["?pc_native=1", { device: "desktop" }, "sec.vendaro.com"],
] as const)("a protected page that an app has opened with %s leads to %j", async (mark, options, host) => {
  marketplace.faults.set("/act/deals", { verification: slider });
  const page = await openPage(protectedUrl + mark, options);
  await passRobotCheck(page);
  await page.waitForURL(`https://${host}/`);
});

test("an app's visitor comes back to a page with an ?alternative=1", async () => {
  const page = await openCheck(slider, { query: "?alternative=1", device: "android", app: "app" });
  await passRobotCheck(page);
  await seesProtectedPage(page);
});

test("after a pass the page loads also where only its fragment has changed meanwhile", async () => {
  const page = await openPage(protectedUrl, { cookies: { x5sec: marketplace.state(Checks).issuePass() } });
  // Adds a history entry that differs by its fragment only. The check is then loaded under
  // `#reviews`, and going back changes the URL without loading anything. Merely setting the
  // location to the protected URL would not load the page now either, so the program has to force
  // it.
  await page.evaluate("location.hash = 'reviews'");
  await page.context().clearCookies();
  await page.reload();
  await page.getByRole("slider").waitFor();
  await page.goBack();
  await passRobotCheck(page);
  await seesProtectedPage(page);
  expect(page.url()).toBe(protectedUrl);
});

test("a widget that calls back twice gets the visitor back all the same", async () => {
  const page = await openPage(protectedUrl);
  await page.getByRole("slider").waitFor();
  await page.evaluate("wardeloPunish.utils.close(); wardeloPunish.utils.close()");
  // Two calls lead to a single reload: one report from the first load and one from the second.
  await eventually(steps).toEqual(["loadPageSuccess", "loadPageSuccess"]);
  expect(page.url()).toBe(protectedUrl);

  await page.addInitScript(
    `Qvarc = { use: (name, callback) => callback("loaded", { init: (given) => (options = given) }) }`,
  );
  await page.reload();
  await page.waitForFunction("window.options");
  // The block keeps `answer` out of the global scope. Both calls come in the same turn, before a
  // response can arrive, so the page has to remember that it has already sent an answer; one slide
  // request is expected.
  await page.evaluate(`{
    const answer = () => ({ data: { moves: [10, 30, 60, 100] } });
    options.replaceCallback(answer());
    options.replaceCallback(answer());
  }`);
  await seesProtectedPage(page);
  expect([requested(page, slideEndpoint).length, page.url()]).toEqual([1, protectedUrl]);
});

test("a check that only returns doesn't load the home page for ever", async () => {
  // The home page, where the visitor is sent, asks for the same closing check. If that check
  // returned there once more, the page would load itself endlessly.
  marketplace.faults.set("www.vendaro.com/", { verification: { action: "close" } });
  const page = await openCheck({ action: "close" });
  await page.waitForURL("https://www.vendaro.com/");
  await page.getByText("跳转中").waitFor();
  // Leaves time for a further load to happen, since its absence can't be waited for.
  await page.waitForTimeout(500);
  expect(page.requestedUrls.filter((url) => url === "https://www.vendaro.com/")).toHaveLength(1);
});

test("a phone's wait notice offers another try", async () => {
  const page = await openCheck({ action: "wait" }, { device: "android" });
  // Drops the demand for the wait notice, so the retry meets the usual slider.
  marketplace.faults.clear();
  await page.getByRole("button", { name: "Try again" }).tap();
  await passRobotCheck(page);
  await seesProtectedPage(page);
});

test("in the gateway's overlay, another try sends the request again", async () => {
  const page = await openOverlay({ action: "wait" }, { device: "android" });
  const button = robotCheckOverlay(page).getByRole("button", { name: "Try again" });
  // The notice must be on screen before the faults are cleared, or the overlay might load without
  // it.
  await button.waitFor();
  marketplace.faults.clear();
  await button.tap();
  await requestSucceeds(page);
});
