/*
 * Checks small independent scripts: an agreement's reminder and outline, a portal's counters, the
 * certification redirect of a console, and two sprites. Some tests open the served page, others a
 * bare document that loads just the scripts in question. Where an answer of the server matters,
 * the test sets the counts, holds a request or replaces the answer before it opens the page. The
 * reminder's test also depends on what its earlier visits have stored in the browser.
 */
import { expect, test } from "vitest";
import { json } from "../../../devserver/server/api.ts";
import { PortalCounts } from "../../../devserver/services/portal/service.ts";
import { eventually, openMarketplace } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();

const agreementUrl = "https://terms.orvqgroup.com/legal-agreement/12750.html";

test("the agreement's reminder shows once, also with a malformed query, and can be suppressed", async () => {
  // `%E0` alone is no complete character, and `decodeURIComponent` throws on it; the other
  // parameter must still work. This visit must not count as seen either, since the next one
  // expects the dialog.
  const page = await openPage(`${agreementUrl}?a=%E0&renderpopup=n`);
  expect(await page.locator(".dialog").count()).toBe(0);
  await page.goto(`${agreementUrl}?xrenderpopup=n&renderpopup=%E0`);
  // The focus stays in the dialog, whose only control closes it, as Escape does.
  await page.keyboard.press("Tab");
  expect(await page.locator(":focus").innerText()).toBe("确定");
  await page.keyboard.press("Escape");
  await page.locator(".dialog").waitFor({ state: "detached" });
  expect(
    await page.evaluate(() => [localStorage.getItem("12750-2.3"), document.body.style.overflow]),
  ).toEqual(["y", ""]);
  // The address stays the same, so only the stored mark can keep the dialog away.
  await page.reload();
  expect([await page.locator(".dialog").count(), page.errors]).toEqual([0, []]);
});

test("the outline keeps the positions of its headings, and shows their text as text", async () => {
  const heading = (text: string, id = "") => `<h2 class="setasthetitle" id="${id}">${text}</h2>`;
  const page = await openBarePage({
    scripts: ["agreement"],
    body: `<div class="agr-content">${heading("&lt;i>", "a")}${heading("&nbsp; ")}${heading("B")}</div>`,
  });
  // The second heading holds just a non-breaking space and gets no entry, yet it keeps its
  // position: the third is 2 and not 1.
  expect(await page.locator("#menuTree li").allTextContents()).toEqual(["0", "2", "<i>", "B"]);
  for (const name of ["B", "<i>"]) await page.getByRole("link", { name }).click();
  expect(await page.locator(".mt-r-active").getAttribute("data-id")).toBe("a");
  await page.click("#menuTreeIcon");
  expect(await page.locator("#menuTree").isVisible()).toBe(false);
});

test.each([
  ["all is well", 93, "", "累计访问2846311人次 累计办理诉求93件"],
  ["there are no cases", "-1", "", "累计访问2846311人次 诉求受理全天候在线"],
  ["visits don't respond", 93, "/platform/access", "累计访问—人次 累计办理诉求93件"],
  ["cases don't respond", 93, "/platform/case", "累计访问2846311人次 诉求受理全天候在线"],
])("the portal's counters when %s", async (_, cases, hanging, expected) => {
  marketplace.state(PortalCounts).cases = cases;
  // Rows that hold nothing back name a path that the page isn't meant to request, so there is a
  // `release` to call in each.
  const release = marketplace.faults.hold(hanging || "/nothing");
  const page = await openPage("https://www.civiline.com/");
  await eventually(async () => (await page.locator(".counters p:visible").allTextContents()).join(" ")).toBe(
    expected,
  );
  release();
});

test("a console sends an uncertified account to the account centre, which sends it back", async () => {
  const consoleUrl = "https://workbench.statlynx.com/?account=newcomer";
  const page = await openPage(consoleUrl, { device: "desktop", waitUntil: "commit" });
  await page.getByLabel("真实姓名").fill("林晓");
  expect(page.url()).toBe(`https://account.statlynx.com/info?from=${encodeURIComponent(consoleUrl)}`);
  await page.getByText("提交认证").click();
  await page.getByText("在线客服").waitFor();
  expect(page.url()).toBe(consoleUrl);
});

test.each(["null", "<p>"])(
  "a certification check that answers %s leaves the console as it is",
  async (body) => {
    marketplace.faults.set("/cert/status", { response: { body } });
    const page = await openPage("https://workbench.statlynx.com/", { device: "desktop" });
    await page.getByText("在线客服").waitFor();
    await eventually(() => page.requestedUrls.join()).toContain("/cert/status");
    // Without this the errors might be read before the answer has been worked on.
    await page.waitForLoadState("networkidle");
    expect(page.errors).toEqual([]);
  },
);

test("only the number 0 from a console's origin redirects; other hosts run no check", async () => {
  marketplace.addRoute({ host: "*", path: "/frame", handle: () => json({}) });
  // The second host begins like the console's but belongs to another domain, so a check of the
  // beginning alone would accept it.
  const frames = ["web.statlynx.com", "web.statlynx.com.evil.com"].map(
    (host) => `<iframe src="https://${host}/frame"></iframe>`,
  );
  const page = await openBarePage({
    url: "https://www.statlynx.com/bare",
    scripts: ["console-page"],
    body: frames.join(""),
  });
  // The message is sent from inside the frame, which gives it the frame's origin. The slash in the
  // second pattern keeps it from matching the look-alike host.
  const post = (frame: number, data: unknown) =>
    page
      .frame({ url: frame ? /evil/ : /web\.statlynx\.com\// })!
      .evaluate((data) => parent.postMessage(data, "*"), data);
  await post(1, { stlqRealCertStatus: 0 });
  await post(0, { stlqRealCertStatus: "0" });
  await post(0, null);
  await page.getByText("在线客服").click();
  expect(page.requestedUrls.filter((url) => /real-cert|\/info/.test(url))).toEqual([]);
  await post(0, { stlqRealCertStatus: 0 });
  await page.waitForURL(/account\.statlynx\.com\/info/);
});

test("each sprite stands in the page once, takes no room, and draws every symbol", async () => {
  const page = await openBarePage({
    scripts: ["icon-sprite", "logo-sprite"],
    // Loads the icon sprite a second time. Were it inserted twice, there would be more than 34 +
    // 24 = 58 symbols.
    body: ({ scripts }) => `<script src="${scripts("icon-sprite")}"></script>`,
  });
  const found = await page.evaluate(() => {
    const height = document.body.offsetHeight;
    const ids = [...document.querySelectorAll("symbol")].map(({ id }) => id);
    document.body.insertAdjacentHTML(
      "beforeend",
      ids.map((id) => `<svg width="32" height="32"><use href="#${id}"/></svg>`).join(""),
    );
    // A symbol that draws less than 8 px wide in its 32 px square counts as blank, as does a
    // broken reference with its box of width 0.
    const blank = [...document.querySelectorAll("use")].filter((use) => use.getBBox().width < 8);
    return { height, symbols: ids.length, blank: blank.length };
  });
  expect(found).toEqual({ height: 0, symbols: 34 + 24, blank: 0 });
  expect(page.logs).toEqual([]);
});
