/*
 * Opens the verification page in a browser under many configurations and checks what it renders,
 * what it reports and where its links lead. A test sets faults or a configuration, opens a bare
 * host page, a check URL, an overlay or the protected page, and then acts on it as a visitor
 * would. Faults have to be in place before the request that should meet them. Reports arrive on
 * their own time, so most are polled with `eventually` rather than read once. All tests share one
 * marketplace and its recorders.
 */
import { expect, test } from "vitest";
import { html } from "../../../devserver/server/api.ts";
import { dragSlider, eventually, readQrCodes, robotCheckOverlay } from "../../support/index.ts";
import { feedbackUrl, openVerification, protectedUrl, seesProtectedPage } from "./support.ts";

/**
 * Several tests compare `steps()` with a complete list, so each relies on starting without reports
 * from the test before it.
 */
const {
  marketplace,
  newPage,
  openPage,
  openBarePage,
  gotoBarePage,
  openCheck,
  openOverlay,
  checkUrl,
  entries,
  steps,
  logs,
} = openVerification();

/** The program on a page that is not its shell. */
const hostPage = (config: string, body = "") => ({ before: config, scripts: ["punishpage"], body });

test("whatever the configuration, there is a page", async () => {
  const page = await newPage();
  const copy = "sentrel.orvqcdn.com/bare";
  // The first four rows give nothing usable: an empty script, null, unreplaced placeholders with
  // values of the wrong type, and "constructor", a name that a plain object lookup would find on
  // the prototype. All four end at the slider. In the last three the URL has an action too: it
  // replaces "captcha" with "wait", but leaves "loginlv" and "deny" as configured.
  for (const [config, url, action] of [
    ["", "", "captcha"],
    ["_config_ = null", "", "captcha"],
    [`_config_ = { action: "###ACTION######SUB_TYPE###", HOST: "[", PATH: 1, renderTo: "#" }`, "", "captcha"],
    [`_config_ = { action: "constructor", language: {} }; _custom_config_ = 7`, "", "captcha"],
    [`_config_ = { action: "captcha" }`, `${copy}?action=wait`, "wait"],
    [`_config_ = { action: "loginlv" }`, `${copy}?action=block`, "loginlv"],
    [`_config_ = { action: "deny" }`, `${copy}?action=captchaslide`, "deny"],
  ] as const) {
    await gotoBarePage(page, { ...hostPage(config), url: `http://${url || "www.vendaro.com/bare"}` });
    // The configuration is passed as the message, so that a failure tells which row it was.
    expect(await page.locator("main").getAttribute("class"), config).toBe(`sentrel-punish ${action} pc`);
  }
  expect(page.errors).toEqual([]);
});

test("a host page keeps its elements, and decides where markup goes", async () => {
  // The script stores the input element itself. If the page rebuilt its body from markup, an equal
  // input would be there, but `kept.isConnected` would be false.
  const keep = `<input><punish-component></punish-component><script>kept = document.querySelector("input")</script>`;
  const page = await openBarePage(hostPage(`_config_ = { action: "wait", renderTemplate: true }`, keep));
  expect(await page.evaluate("[kept.isConnected, document.querySelector('punish-component')]")).toEqual([
    true,
    null,
  ]);
  expect(await page.locator("main").count()).toBe(1);

  await gotoBarePage(page, hostPage("_config_ = { renderTemplate: true }"));
  // The `window.` prefix matters: a bare `_render_config_` would throw a ReferenceError if it was
  // never set, instead of giving undefined.
  expect(await page.evaluate("[_snrqRendered_, window._render_config_]")).toEqual([true, undefined]);

  const config =
    "_config_ = { renderTemplate: false, notReport: true, humanixCallback: (...args) => (got = args) }";
  await gotoBarePage(page, hostPage(config, '<div id="humanix"></div>'));
  await dragSlider(page);
  // The callback's two arguments were stored in the global `got`. The empty `data` object matches
  // whatever fields the widget's answer has.
  expect(await page.evaluate("got")).toMatchObject([false, { data: {} }]);
  expect([await page.locator("main").count(), steps()]).toEqual([0, []]);
  // With a callback of its own the host page takes over the answer, so the drag must not also be
  // sent to the server.
  expect(page.requestedUrls.join()).not.toContain("/slide");
});

test("in a frame of the anti-robot scripts it starts at once, and only once", async () => {
  const page = await openBarePage({
    // The last script in the frame runs straight after the program and notes the main element of
    // that moment. Had the program waited for the load event, the note would be null and the check
    // below would throw. Had it started a second time and rendered again, the noted element would
    // no longer be connected.
    body: ({ scripts }) =>
      `<iframe id="sentrel-dialog" srcdoc="<body><script>_config_={action:'wait'}</script><script src='${scripts("punishpage")}'></script><script>parent.early=[document.querySelector('main')]</script>"></iframe>`,
  });
  expect(await page.evaluate("early[0].isConnected")).toBe(true);
});

test("a script that holds back the load event does not leave the page empty", async () => {
  marketplace.faults.set("/secdev/entry/", { silent: "hang" });
  // The load event can't come while the entry script hangs, so waiting for it here would time out.
  const page = await openPage(protectedUrl, { clock: "running", waitUntil: "domcontentloaded" });
  await page.clock.fastForward(2000);
  const request = page.waitForRequest(/\/slide\?/);
  await dragSlider(page);
  // With the hanging script there is no signature, and the header says so. Compare the signed
  // request further down, whose value starts with "et".
  expect((await request).headers().snrq_et).toBe("nosgn");
  await seesProtectedPage(page);
});

test("while the libraries hang, the page asks for a refresh; the check takes its place when they come", async () => {
  const release = marketplace.faults.hold("qrcode.js");
  const page = await openPage(protectedUrl, { waitUntil: "commit" });
  const notice = page.locator("punish-component");
  // Ends the notice's first animation at once, so that the test need not sit through it before the
  // alert shows.
  await notice.evaluate((element) => element.getAnimations({ subtree: true })[0]?.finish());
  await notice.getByRole("alert").waitFor();
  release();
  await notice.waitFor({ state: "detached" });
  await dragSlider(page);
  await seesProtectedPage(page);
});

test("a widget that is late is reported once, with a hint, and still works when it comes", async () => {
  const release = marketplace.faults.hold("qvarc.js");
  const page = await openPage(protectedUrl, { clock: "running", waitUntil: "domcontentloaded" });
  await page.clock.fastForward(2000);
  await eventually(steps).toEqual(["loadPageSuccess"]);
  // Together with the 2 seconds above, the page's clock is now 32 seconds on, while hardly any
  // real time has passed.
  await page.clock.fastForward(30_000);
  await page.getByText("Please refresh the page").waitFor();
  expect(await feedbackUrl(page)).toContain("&netError=true");
  await eventually(steps).toEqual(["loadPageSuccess", "loadTimeoutQvarc"]);
  release();
  await eventually(() => feedbackUrl(page)).toContain("&hmxqInitSuccess=true");
  // `netError` describes the present state and goes once the widget has started, whereas the
  // timeout report stays recorded.
  expect(await feedbackUrl(page)).not.toContain("netError");
  expect(await page.getByRole("alert").count()).toBe(0);
});

// The third column lists the steps still reported under `notReport`: a failed load of the first
// widget gets through, the others stay silent. The empty body is a different failure from a 404,
// since the script loads without error and then defines nothing.
test.each([
  ["captchacapslide", { status: 404 }, ["loadErrorCapslide"]],
  ["captchascene", { status: 404 }, []],
  ["captchanlp", { body: "" }, []],
])("%s with notReport, and a widget that responds %j", async (action, response, reports) => {
  for (const folder of ["/dravik-static/", "/quizCaptcha/"]) marketplace.faults.set(folder, { response });
  const page = await openCheck({ action, config: { notReport: true } });
  await page.getByText("Please refresh the page").waitFor();
  await eventually(steps).toEqual(reports);
  expect(page.errors).toEqual([]);
});

test("the identifier's code decodes; without the library, or without room, it is text", async () => {
  const page = await openPage(`${protectedUrl}?check=deny`);
  expect(await readQrCodes(page)).toEqual([await page.evaluate("_config_.HMXQTOKENSTR")]);
  await page.goto(checkUrl({ action: "deny" }, "uuid=abc"));
  expect(await readQrCodes(page)).toEqual(["abc"]);
  // A QR code holds at most 2,953 bytes, so 3000 characters can't be drawn and the text has to
  // appear instead, without an error.
  const tooLong = "x".repeat(3000);
  await page.goto(checkUrl({ action: "deny" }, `uuid=${tooLong}`));
  expect([await page.locator(".captcha-qrcode").textContent(), page.errors]).toEqual([tooLong, []]);

  // The bare page loads the program alone, without the QR library, so the identifier is shown as
  // the text of a link.
  await gotoBarePage(page, hostPage(`_config_ = { action: "wait", HMXQTOKENSTR: "t1" }`));
  expect(await page.locator(".captcha-qrcode a").textContent()).toBe("t1");
  await page.setViewportSize({ width: 420, height: 320 });
  await page.goto(checkUrl({ action: "captchascene", config: { language: "zh" } }, "uuid=abc"));
  expect(await page.locator(".pc-ajax .captcha-qrcode").textContent()).toBe("反馈码：abc");
});

test("a link chooses neither markup nor where the feedback link leads", async () => {
  const page = await newPage({ device: "desktop" });
  const ownBase = "https://verify.vendaro.com/act/deals";
  const markup = encodeURIComponent('"><img src=x onerror=alert(1)>');
  for (const [action, query, base, fields] of [
    ["loginlv", "origin=https://evil.example/", ownBase, /x5secdata=\w{32}&type=10$/],
    ["loginlv", "origin=https://evilvendaro.com/", ownBase, /type=10$/],
    ["loginlv", "origin=https://www.vendaro.com@evil.example/", ownBase, /type=10$/],
    ["wait", "origin=javascript:alert(1)", ownBase, /uuid=\w{32}&type=3$/],
    ["deny", "origin=https%3A%2F%2Fwww.lumeria.com%2Fa%3Fb", "https://www.lumeria.com/a", /type=2$/],
    ["deny", "origin=https://www.lumeria.com/#a", "https://www.lumeria.com", /type=2$/],
    ["captchanlp", "origin=https://www.lumeria.com/a", ownBase, /x5secdata=\w{32}&type=4/],
    ["deny", `uuid=${markup}&hmxqLanguage=${markup}&origin=${markup}`, ownBase, /uuid=%2522/],
  ] as const) {
    await page.goto(checkUrl({ action }, query));
    // Splitting at the fixed feedback path gives the base and the query, which are checked apart.
    // In the last row the quotation mark is %22 in the page's URL and is encoded once more for the
    // link, hence %2522.
    const [start, rest] = (await feedbackUrl(page))
      .replace(":443", "")
      .split("/_____qzd_____/page/feedback?");
    expect([start, rest], query).toEqual([base, expect.stringMatching(fields)]);
    expect(await page.locator("[onerror]").count()).toBe(0);
  }
  // Waiting has to begin before the click, or the popup's event could be gone by then.
  const popup = page.waitForEvent("popup");
  await page.getByText("Click to feedback").click();
  await (await popup).getByRole("heading", { name: "问题反馈" }).waitFor();
});

test("a desktop refusal has the logo of the site that the visitor came from, and a way back", async () => {
  const page = await newPage({ device: "desktop" });
  // Other tests set these two switches in the configuration. Given in the URL they must have no
  // effect, so no button appears.
  const url = `${protectedUrl}?check=deny&showCenterClose=1&appUpgrade=1`;
  await page.goto(url);
  expect(await page.title()).toMatch(/^We have detected unusual traffic/);
  expect(await page.locator("#logo img").getAttribute("src")).toContain("orvanta");
  expect(await page.locator("button, .back-referrer").count()).toBe(0);
  await page.goto(`${url}&a`, { referer: "https://www.lumeria.com.hk/" });
  expect(await page.locator("#logo img").getAttribute("src")).toContain("lumeria");
  expect(await page.getByRole("link", { name: "BACK", exact: true }).getAttribute("href")).toBe(
    "https://www.lumeria.com.hk/",
  );
  expect(steps()).toEqual([]);
});

test("the upgrade notice is counted, and its button leads to the site's home page", async () => {
  // The logo is the string "null", not the value, and must not produce a header.
  const demand = { action: "deny", config: { appUpgrade: true, logo: "null" } };
  const page = await openPage(checkUrl(demand, "uuid=u1"), { device: "iphone" });
  await eventually(() => entries(/^\/ts$/)).toEqual([{ ext: "24", uuid: "u1" }]);
  expect(await feedbackUrl(page)).toMatch(/&uuid=u1&type=8$/);
  expect(await page.locator("#J_Header").count()).toBe(0);
  await page.locator("#upgrade-btn").tap();
  await page.waitForURL("https://www.vendaro.com/");
});

test("on plain HTTP the TLS port is dropped; a broken image is replaced; a stale cookie goes", async () => {
  const page = await newPage();
  await page.context().addCookies([{ name: "x5secdata", value: "old", domain: ".vendaro.com", path: "/" }]);
  const config = { HOST: "www.vendaro.com:443", HMXQTOKENSTR: "t1", customImage: "/missing.png" };
  await gotoBarePage(page, hostPage(`_config_ = ${JSON.stringify(config)}`));
  await page.getByRole("slider").waitFor();
  await eventually(steps).toEqual(["loadPageSuccess"]);
  // The reports come in no fixed order, so the codes are sorted. They are strings and sort as
  // such.
  await eventually(() =>
    logs()
      .map(({ code }) => code)
      .sort(),
  ).toEqual(["1", "11", "16"]);
  expect(await page.locator("#bg-img").getAttribute("src")).toContain("fallback");
  expect(await page.evaluate("document.cookie")).not.toContain("x5secdata");
});

test("pure forms tell their parent how high they are, and a new check replaces the old", async () => {
  const heights = [{ type: "msg:changeHeight", content: 40 }];
  const notice = await openOverlay(
    { action: "wait", custom: { pureDenyWait: true } },
    { device: "desktop", locale: "zh-CN" },
  );
  await eventually(() => notice.evaluate("messages")).toEqual(heights);

  const page = await openOverlay({ action: "captcha", custom: { pureCaptcha: true } }, { device: "desktop" });
  const overlay = robotCheckOverlay(page);
  // Half the way is a miss that the same check survives, noted as 300 in the link. The drag in a
  // single step below is taken for a robot's and brings a new check.
  await dragSlider(overlay, { share: 0.5 });
  expect(await feedbackUrl(overlay, "pure-snrq-feedback-btn")).toMatch(/&errorcode=300$/);
  await dragSlider(overlay, { steps: 1 });
  await overlay.locator("#pure-snrq-feedback-btn").waitFor({ state: "detached" });
  await overlay.getByText("try again").waitFor();
  expect(await overlay.locator("#humanix").count()).toBe(1);
  // The replacement announces its height as well, so the parent has the same message twice.
  await eventually(() => page.evaluate("messages")).toEqual([...heights, ...heights]);
});

test("a page whose query came in its path sends the answer in the path, signed", async () => {
  marketplace.addRoute({ host: "www.vendaro.com", path: "/p/*", handle: () => html("") });
  marketplace.faults.set("/p/x5secdata%3D1", { verification: { action: "captcha" } });
  const page = await openPage("https://www.vendaro.com/p/x5secdata%3D1", { device: "desktop" });
  const request = page.waitForRequest(/\/slide\//);
  await dragSlider(page);
  // The answer's fields stand encoded in the path, with %3D for = and %26 for &, and `slidedata`
  // is repeated in the query.
  expect((await request).url()).toMatch(
    /\/slide\/slidedata%3D.+%26x5secdata%3D\w{32}%26landscape%3D1\?slidedata=.+&ts=\d+&v=\d+/,
  );
  expect((await request).headers().snrq_et).toMatch(/^et/);
});

test("a slider without `replaceCallback` submits the hidden form, also when the host page's callback throws", async () => {
  const page = await openPage(protectedUrl);
  // The stub hands over the options at once and keeps them in a global, so the test can call the
  // widget's callback itself. An init script only takes effect on the next load, hence the reload.
  await page.addInitScript(
    `Qvarc = { use: (name, callback) => callback("loaded", { init: (given) => (options = given) }) };
    _custom_config_ = { preHumanixSubmit() { throw new Error("the host page's own") } }`,
  );
  await page.reload();
  await page.waitForFunction("window.options");
  await page.evaluate(`options.callback({ csessionid: "s", sig: '{"moves":[10,30,60,100]}' })`);
  await seesProtectedPage(page);
});

test("the PC wait page shows the identifier of its URL", async () => {
  const url = "https://sentrel.orvqcdn.com/punish/wait-pc.html";
  const page = await openPage(`${url}?uuid=a b&origin=https://evil.example`, { device: "desktop" });
  // The browser turns the space into %20, and the code shows the identifier just as it stands in
  // the URL. The link encodes it again, which makes %2520.
  expect(await readQrCodes(page)).toEqual(["a%20b"]);
  expect(await page.getByText("点我反馈 >").getAttribute("href")).toMatch(
    /^https:\/\/sentrel\.orvqcdn\.com\/.*&uuid=a%2520b&type=3$/,
  );
  await eventually(() => logs("punish-page").map(({ msg }) => msg)).toContain(
    "sentrel通用 cdn PC-等待 webapp",
  );
  // Without an identifier both places stay empty.
  await page.goto(url);
  expect(await page.locator("#qrcode *, #feedback *").count()).toBe(0);
});
