/*
 * Checks the service market's page of demands in a browser: form, area tree, list, pager and
 * notices. What a visitor does is compared with the page and with the server's `Demands` state.
 * Faults delay, garble or lose answers, because the rules at stake concern just those moments:
 * nothing is published twice, typed text isn't lost and late answers don't win. `openMarket` opens
 * the served page, while the JSONP test builds a bare one.
 */
import { expect, test } from "vitest";
import { json } from "../../../devserver/server/api.ts";
import { Demands } from "../../../devserver/services/service-market/service.ts";
import { eventually, inTime, openMarketplace } from "../../support/index.ts";

const { marketplace, openPage, openBarePage } = openMarketplace();

const openMarket = (options?: Parameters<typeof openPage>[1]) =>
  openPage("https://fuwu.vendaro.com/demands", { device: "desktop", ...options });

test("the form is filled in and submitted by keyboard alone; the demand can be withdrawn", async () => {
  const page = await openMarket();
  const { keyboard } = page;
  const press = async (...keys: string[]) => {
    for (const key of keys) await keyboard.press(key);
  };
  // The keys below count focusable elements, the tree's selects among them, so the tree has to be
  // there first. A new control in the form shifts each later key.
  await page.locator("#area-tree select").waitFor();
  await press("Tab", "Tab", "Tab");
  await keyboard.type("<b>新品拍摄</b>");
  await press("Tab", "Tab", "Space", "Tab", "Tab", "Tab", "Enter", "Tab", "Tab", "Enter");
  for (const level of [0, 1, 2]) {
    await page.locator("#area-tree select").nth(level).waitFor();
    await press("Tab", "ArrowDown");
  }
  await press("Tab", "Space", "Tab");
  // A digit too many would lead to somebody else, or to nobody.
  await keyboard.type("199123456780");
  await page.getByText("请填写正确的手机号码").waitFor();
  // One Backspace takes off the last digit, 0, which leaves the eleven of 19912345678.
  await press("Backspace", "Tab", "Tab", "Control+a");
  await keyboard.type("9:5");
  await press("Tab", "Space", "Tab", "Tab");
  // By now `9:5` has been completed to `09:05`, and no picker stays behind.
  expect([await page.inputValue("#time"), await page.locator(".timepicker").count()]).toEqual(["09:05", 0]);
  // With the answer held back, the title can be changed while the demand is under way. The success
  // must not clear what was typed meanwhile, as the value of `#title` shows afterwards.
  const release = marketplace.faults.hold("/api/demands");
  await page.press("#title", "Enter");
  await page.fill("#title", "下一条需求");
  release();

  await page.locator(".korb-modal:focus", { hasText: "发布成功" }).waitFor();
  expect(marketplace.state(Demands).all[0]).toMatchObject({
    categories: ["商品摄影"],
    budget: "1千至5千元",
    area: "杭州市西湖区",
  });
  await press("Escape");
  expect(await page.locator(".msg-error:visible").count()).toBe(0);
  await page.getByRole("heading", { name: "<b>新品拍摄</b>" }).waitFor();
  expect(await page.inputValue("#title")).toBe("下一条需求");

  await page.getByLabel("只看我发布的").check();
  await page.getByRole("button", { name: "撤回" }).click();
  await page.locator(".korb-modal [data-ok]:visible").click();
  await page.getByText("还没有需求").waitFor();
  expect(await page.locator("#pages li").allTextContents()).toEqual(["«上一页", "下一页»"]);
  expect(page.errors).toEqual([]);

  // Published, and the response is lost.
  marketplace.faults.set("/api/demands", { response: { status: 502 }, times: 1 });
  await page.press("#title", "Enter");
  await page.locator(".korb-modal:focus", { hasText: "请先在列表中确认是否已发布" }).waitFor();
  // The demand was stored and stands in the list, although the page got a 502.
  await page.getByRole("heading", { name: "下一条需求" }).waitFor();
  // A click that was meant for the button beneath, and a key that is held on the notice's own.
  await page.getByRole("button", { name: "发布需求" }).click({ force: true });
  await page.locator(".korb-modal.in [data-ok]").focus();
  // The second press without a release is a repeat, as from a held key. The first closes the
  // notice; the repeat must not publish again through whatever has the focus next.
  await keyboard.down("Enter");
  await keyboard.down("Enter");
  await page.locator(".korb-modal-backdrop").waitFor({ state: "detached" });
  expect(marketplace.state(Demands).all.filter(({ isOwn }) => isOwn)).toHaveLength(1);
});

test.each<[string, () => void, string]>([
  [
    "the answer is lost",
    () => marketplace.faults.set("/api/demands/", { response: { status: 502 }, times: 1 }),
    "没有收到结果，请先在列表中确认是否已撤回。",
  ],
  ["it was withdrawn before", () => marketplace.state(Demands).all.shift(), "撤回失败，请稍后再试。"],
])("a withdrawn demand leaves the list, though %s", async (_, prepare, notice) => {
  const [demand] = marketplace.state(Demands).all;
  demand!.isOwn = true;
  const page = await openMarket();
  await page.getByRole("button", { name: "撤回" }).click();
  // The change comes only after the dialog is open, so the page still shows a demand that the
  // server may no longer have.
  prepare();
  await page.locator(".korb-modal [data-ok]:visible").click();
  await page.getByText(notice).waitFor();
  await page.getByRole("heading", { name: demand!.title }).waitFor({ state: "detached" });
});

test("an empty form is not sent; a failed tree and a garbled list can be asked again", async () => {
  // Each fault lasts for one request, so the buttons pressed below get a proper answer. `json({})`
  // is valid JSON without a list in it.
  marketplace.faults.set("/api/areas", { response: json({ code: 500 }), times: 1 });
  marketplace.faults.set("/api/demands", { response: json({}), times: 1 });
  const page = await openMarket();
  await page.getByRole("button", { name: "发布需求" }).click();
  expect(await page.locator(".msg-error:visible").count()).toBe(7);
  await eventually(() => page.getByRole("status").allTextContents()).toEqual([
    "地区加载失败 重试",
    "需求列表加载失败",
  ]);
  for (const notice of ["#area-notice", "#demands .notice"]) await page.click(`${notice} button`);
  await page.locator("#demands h3").first().waitFor();
  await page.locator("#area-tree select").selectOption({ label: "广东省" });
  // Options of a closed select don't count as visible, so waiting for visibility would time out.
  await page.getByRole("option", { name: "深圳市" }).waitFor({ state: "attached" });
  expect(page.errors).toEqual([]);
});

test("a style sheet that hangs holds up neither text nor script; a script that fails brings the notice", async () => {
  marketplace.faults.set("korb.css", { silent: "hang" });
  const releaseScript = marketplace.faults.hold("service-market-page");
  // The load event can't come while the style sheet hangs, so opening ends as soon as the response
  // has begun.
  const page = await openMarket({ clock: "running", waitUntil: "commit" });
  await inTime(page, () => page.getByRole("heading", { name: "最新需求" }).count()).toBe(1);
  releaseScript();
  await page.locator("#demands h3").first().waitFor();
  expect(await page.locator("#demand-form button").last().isEnabled()).toBe(true);
  await page.locator("script[defer]").dispatchEvent("error");
  expect(await page.getByRole("alert").count()).toBe(1);
});

test("without its script, the page shows the error notice at once, and no dead form", async () => {
  marketplace.faults.set("service-market-page", { response: { status: 503 } });
  // With the clock standing still, a notice that needed a timer would never come.
  const page = await openMarket({ clock: "paused" });
  await page.getByRole("alert").waitFor();
  expect(await page.locator("form").count()).toBe(0);
});

test("a tree reads JSONP from another origin", async () => {
  const page = await openBarePage({ scripts: ["jquery", "korb"] });
  await page.evaluate(() => {
    jQuery('<p id="other">')
      .appendTo("body")
      .tree({ src: "//fuwu.vendaro.com/api/areas", key: "parent", jsonp: true, placeholder: "" });
  });
  await eventually(() => page.locator("#other option:checked").allTextContents()).toEqual([
    "浙江省",
    "杭州市",
    "西湖区",
  ]);
});

test("the page chosen last is shown; a hover menu opens; a dismissed notice stays away", async () => {
  const page = await openMarket();
  // Page 2 is asked for first and answered last. The four demands counted further down are those
  // of page 9, which the late answer must not replace.
  const release = marketplace.faults.hold("demands?page=2");
  await page.getByRole("link", { name: "2", exact: true }).click();
  await page.getByRole("link", { name: "9", exact: true }).click();
  await page.locator("#pages .active", { hasText: "9" }).waitFor();
  const lateResponse = page.waitForEvent("requestfinished", (request) => request.url().includes("page=2"));
  release();
  await lateResponse;
  await page.getByText("帮助").hover();
  await page.getByRole("menuitem", { name: "发布规则" }).click();
  await eventually(() => page.evaluate("history.state?.covers")).toBe(1);
  await page.goBack();
  await page.locator("#rules").waitFor({ state: "hidden" });
  expect(await page.locator("#demands li").count()).toBe(4);

  await page.mouse.move(0, 0);
  await page.getByLabel("不再提示").click();
  await page.reload();
  await page.locator("#area-tree select").waitFor();
  expect(await page.locator("#escrow-notice").isVisible()).toBe(false);
});
