import { expect, test } from "vitest";
import type { Fault } from "../../../devserver/server/api.ts";
import { Intentions } from "../../../devserver/services/recruitment/intentions.ts";
import type { TestPage } from "../../support/browser.ts";
import { eventually, openMarketplace } from "../../support/index.ts";
import { markup, openedBy, recruitmentSite, serveHome } from "./support.ts";

const { marketplace, openPage, waitForRecords } = openMarketplace();

const api = "gatx.dizavuziz.seller.collect.create";
const homeUrl = `${recruitmentSite}/cn?lang=zh`;
const stored = () => [...marketplace.state(Intentions).values()];
const errorsOf = (page: TestPage) => page.locator(".intention-error").allTextContents();
const submit = (page: TestPage) => page.getByRole("button", { name: "立即提交" }).click();
const toast = (page: TestPage, text: string) => page.getByRole("alert").filter({ hasText: text }).waitFor();
const field = (page: TestPage, label: string) => page.getByLabel(new RegExp(`^${label}\\*?$`));

async function fillRequired(page: TestPage, brandName = "Green Hill") {
  await field(page, "手机").fill("13812345678");
  await field(page, "品牌").fill(brandName);
  await field(page, "品牌来源地").selectOption("Hong Kong(China)");
  await field(page, "主营行业").selectOption("Food 大食品");
}

test("a merchant is told what is missing, submits, and the server has exactly that", async () => {
  const page = await openPage(`${homeUrl}&channel=fair%26type%3Dx`, { device: "android" });
  await page.evaluate(
    "conversions = 0; gtag_report_conversion = () => { conversions++; throw Error('blocked') }; 0",
  );
  await page.getByRole("button", { name: "意向提交" }).tap();
  await field(page, "邮箱").fill("emma");
  await submit(page);
  expect(await errorsOf(page)).toEqual([
    "",
    "手机号码不正确",
    "邮箱格式不正确",
    "必填字段",
    "必填字段",
    "必填字段",
  ]);
  expect(await page.evaluate("[conversions, document.activeElement.name]")).toEqual([0, "phone"]);

  await fillRequired(page, markup);
  await field(page, "邮箱").fill("");
  expect((await errorsOf(page)).join("")).toBe("");
  await submit(page);
  await toast(page, "提交成功");
  expect(stored()).toEqual([
    {
      phone: "13812345678",
      email: "",
      brandName: markup,
      brandOrigin: "origin_Hong_Kong(China)",
      mainCategory: "cate_food",
      channel: "fair&type=x",
    },
  ]);
  expect(await page.getByRole("dialog").count()).toBe(0);
  expect(await page.evaluate("conversions")).toBe(1);
  const records = await waitForRecords({ path: "/daruvirududev-other.form_click.click_type12138" }, 2);
  expect(records.flatMap(({ entries }) => entries)).toMatchObject(
    ["submit_popup", "submit"].map((type) => ({ type, channel: "fair&type=x" })),
  );
  expect(page.errors).toEqual([]);
});

test("the footer opens an empty form each time; the channel outlives the visit; a duplicate is named", async () => {
  const page = await openPage(`${homeUrl}&channel=fair&showSubmit=true`);
  await fillRequired(page);
  await submit(page);
  await toast(page, "提交成功");

  await page.goto(`${homeUrl}&showSubmit=1`);
  const join = page.getByRole("button", { name: "立即入驻" });
  for (const close of [
    () => page.getByRole("button", { name: "关闭" }).click(),
    () => page.mouse.click(4, 400),
  ]) {
    await join.dblclick();
    expect(await field(page, "品牌").inputValue()).toBe("");
    await field(page, "品牌").fill("x");
    await page.keyboard.press("Escape");
    expect(await field(page, "品牌").inputValue()).toBe("x");
    await close();
    expect(await join.evaluate((button) => button === document.activeElement)).toBe(true);
  }
  await join.click();
  await page.keyboard.press("Escape");
  await join.click();
  await fillRequired(page);
  await field(page, "品牌").press("Enter");
  await toast(page, "重复提交");
  await field(page, "品牌").fill("Nut House");
  await submit(page);
  await eventually(() => stored().map(({ channel }) => channel)).toEqual(["fair", "fair"]);

  await page.getByRole("button", { name: "入驻咨询" }).click();
  await page.waitForURL("https://assistant.lumeriaglobal.com/merchants*");
});

test("Back closes the menu and the form, and keeps what was typed; Forward and reloads leave no step behind", async () => {
  const page = await openPage(`${recruitmentSite}/en?lang=en`, { device: "android" });
  await page.goto(`${homeUrl}&showSubmit=true`);
  const menu = page.getByRole("dialog", { name: "菜单" });
  const form = page.locator(".intention-modal [role=dialog]");
  const covers = () => page.evaluate("history.state?.covers ?? 0");
  await fillRequired(page);
  await eventually(covers).toBe(1);
  await page.goBack();
  await form.waitFor({ state: "hidden" });

  await page.getByRole("button", { name: "菜单" }).tap();
  await menu.waitFor();
  await eventually(covers).toBe(1);
  await page.goBack();
  await menu.waitFor({ state: "hidden" });
  // There is nothing to go forward to. Each module that has covers sees that.
  await page.goForward();
  await eventually(covers).toBe(0);

  await page.getByRole("button", { name: "意向提交" }).tap();
  await submit(page);
  await toast(page, "提交成功");
  expect(stored()).toMatchObject([{ phone: "13812345678", brandName: "Green Hill" }]);
  await eventually(covers).toBe(0);
  await page.getByRole("button", { name: "意向提交" }).tap();
  expect(await field(page, "品牌").inputValue()).toBe("");

  await page.getByRole("button", { name: "关闭" }).tap();
  await page.getByRole("button", { name: "菜单" }).tap();
  await eventually(covers).toBe(1);
  await page.reload();
  await form.waitFor();
  await eventually(covers).toBe(0);
  await page.goBack();
  expect(page.url()).toBe(`${recruitmentSite}/en?lang=en`);
});

test("no failure looks like success, or loses what was typed", async () => {
  const page = await openPage(`${recruitmentSite}/?lang=zh&showSubmit=true`, { clock: "running" });
  await fillRequired(page);
  const faults: Fault[] = [
    { refusal: "trafficLimit" },
    { refusal: "sessionExpired" },
    { refusal: "nothing" },
    { response: { status: 500 } },
    { silent: "hang" },
  ];
  for (const fault of faults) {
    marketplace.faults.set(api, fault);
    await submit(page);
    if (fault.silent) {
      await page.locator("[aria-busy=true]").waitFor();
      await page.clock.fastForward(20_000);
    }
    await toast(page, "提交失败");
    await page.clock.fastForward(2000);
    expect(await field(page, "品牌").inputValue()).toBe("Green Hill");
  }
  marketplace.faults.clear();
  marketplace.state(Intentions).clear();
  await submit(page);
  await toast(page, "提交成功");
  expect(stored()).toMatchObject([{ brandName: "Green Hill", channel: "index_popup" }]);
});

test("a response that comes after the form was closed is still shown", async () => {
  const page = await openPage(`${homeUrl}&showSubmit=true`);
  await fillRequired(page);
  const release = marketplace.faults.hold(api);
  await submit(page);
  await page.getByRole("button", { name: "关闭" }).click();
  release();
  await toast(page, "提交成功");
  expect(page.errors).toEqual([]);
});

test("without data the form has its built-in texts and keeps the focus; a flagship footer leads elsewhere", async () => {
  const intentionForm = { formHeader: { title: markup }, brand_origin: "none" };
  const page = await openPage(
    serveHome(marketplace, { intentionForm, footer: { data: { isFlagship: true } } }),
  );
  expect(await openedBy(page.getByRole("button", { name: "Start selling" }))).toBe(
    "https://pages.lumeria.com/wow/z/import/lmg-vyxa-nohead/rzlc",
  );
  await page.setViewportSize({ width: 844, height: 390 });
  await page.getByRole("button", { name: "意向提交" }).click();
  expect(await page.locator("[role=dialog] h2").textContent()).toBe(markup);
  expect(await field(page, "品牌来源地").locator("option:enabled").count()).toBe(187);
  await page.locator("[role=dialog] a").last().focus();
  await page.keyboard.press("Tab");
  expect(await page.locator(":focus img").getAttribute("alt")).toBe("关闭");
});

test("the floating controls cover no heading, and on a turned phone the form shows its fields", async () => {
  const page = await openPage(`${recruitmentSite}/en?lang=en`, { device: "android" });
  const apply = page.locator(".intention-form-popup");
  await page.locator(".recruit-footer h2").waitFor();
  const { x: controlsStart } = (await apply.boundingBox())!;
  const headings = page.locator(
    ".recruit-home h1, .recruit-section > h2, .recruit-mode h3, .recruit-footer h2",
  );
  const textEnds = await headings.evaluateAll((all) =>
    all.map((heading) => {
      const text = document.createRange();
      text.selectNodeContents(heading);
      const { right } = text.getBoundingClientRect();
      const slide = heading.closest(".recruit-intro, .recruit-mode");
      const slider = heading.closest(".vyxa-slider");
      // Where it is once its slide is the one in sight.
      return slide && slider
        ? right - slide.getBoundingClientRect().left + slider.getBoundingClientRect().left
        : right;
    }),
  );
  expect(textEnds.length).toBeGreaterThan(5);
  expect(Math.max(...textEnds)).toBeLessThanOrEqual(controlsStart);

  await apply.tap();
  await page.setViewportSize({ width: 667, height: 330 });
  for (const label of ["Contact", "Mobile", "E-mail"]) {
    const { y, height } = (await page.getByLabel(label).boundingBox())!;
    expect(y + height).toBeLessThan(330);
  }
});
