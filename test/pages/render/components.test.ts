/*
 * Checks the shared components on their demo page in a browser: titles and a module that throws,
 * records of exposure and clicks, image sizes, and the long list. These tests each open the page
 * anew, act as a visitor would, and read the result from the page or from the requests that the
 * marketplace recorded. The first test opens no page and searches the files of the published
 * modules instead.
 */
import { expect, test } from "vitest";
import { eventually, openMarketplace } from "../../support/index.ts";

const { marketplace, openPage } = openMarketplace();
const url = "http://www.vendaro.com/components";

test("only one module brings the framework", async () => {
  const { modules } = await marketplace.content.manifest();
  const withFramework: string[] = [];
  for (const { id, file } of modules) {
    // A method name that stays readable in the code gives the framework away: a module that
    // bundled a copy of its own would add its id to the list and break the comparison below.
    if ((await marketplace.content.file(file))?.includes("getDerivedStateFromError")) withFramework.push(id);
  }
  expect(withFramework).toEqual(["@orvq/vyxa-components/index"]);
});

test("floors have titles, and one that throws costs only itself", async () => {
  const page = await openPage(url);
  await page.getByText("Fresh this morning").waitFor();
  expect(await page.locator("[id^=pcom-floor-title-]").count()).toBe(4);
  const image = page.getByAltText("From the tea hills");
  expect(await image.boundingBox()).toMatchObject({ width: 390, height: 156 });

  const floors = page.locator(".floors");
  const title = floors.getByText("Cooked today");
  await page.getByRole("button", { name: "Sell out" }).click();
  await title.waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Open again" }).click();
  await title.waitFor();
  // The throw has to take "Beef noodles" away and leave its title and the other floors standing.
  // That `page.errors` stays empty shows that the error was caught on the way up.
  await page.getByRole("button", { name: "Break the module" }).click();
  await floors.getByText("Beef noodles").waitFor({ state: "detached" });
  expect(await title.isVisible()).toBe(true);
  expect(await floors.getByText("Navel oranges").isVisible()).toBe(true);
  expect(page.errors).toEqual([]);
});

test("links report what was seen and clicked", async () => {
  const page = await openPage(url);
  // The query is searched as it was sent, still percent-encoded, so `name=` reads `name%3D`, and
  // `\w+` ends at the next escape.
  const records = (kind: string) =>
    marketplace.records.all
      .filter(({ path, query }) => path === "/shop.components.goods" && query.includes(`gmkey=${kind}`))
      .map(({ query }) => /name%3D(\w+)/.exec(query)?.[1]);
  await eventually(() => records("EXP")).toContain("Strawberries");

  // Waiting starts before the click, or the popup could open unnoticed.
  const opened = page.waitForEvent("popup");
  await page.locator(".floors").getByText("Strawberries").click();
  expect((await opened).url()).toContain("goods=strawberry");
  await eventually(() => records("CLK")).toEqual(["Strawberries"]);
});

test("images come in the size of their place, a screen before they are seen", async () => {
  const page = await openPage(url, { deviceScaleFactor: 2 });
  const sizes = page.locator(".sizes figcaption");
  // 750rpx span the screen, here 390 px wide: 220rpx are 114.4 px, or 228.8 device pixels at a
  // scale factor of 2, and 230 is enough for them. Likewise 290rpx need 301.6 and get 360.
  await eventually(() => sizes.allInnerTexts()).toEqual([
    "80rpx\ngets 110 px",
    "220rpx\ngets 230 px",
    "290rpx\ngets 360 px",
  ]);
  const first = page.locator(".window img").first();
  expect(await first.getAttribute("src")).toContain("placeholder");
  // Puts the image's top one and a half screens below the top of the window, so it is still half a
  // screen out of sight when its real source has to replace the placeholder.
  await first.evaluate((image) => {
    window.scrollTo(0, image.getBoundingClientRect().top + scrollY - 1.5 * innerHeight);
  });
  await eventually(() => first.getAttribute("src")).toContain("/goods/orange.jpg_110x10000Q75.jpg");
});

test("a long list counts its rows as they come and go, and grows at its end", async () => {
  const page = await openPage(url);
  const count = async (id: string) => Number(await page.locator(`#${id}`).innerText());
  const list = page.locator(".window");
  await list.scrollIntoViewIfNeeded();
  await eventually(() => count("in-view")).toBeGreaterThan(3);
  const [inView, seen, all] = [await count("in-view"), await count("seen-rows"), await count("all-rows")];
  await list.evaluate((element) => {
    element.scrollTop = element.scrollHeight;
  });
  await eventually(() => count("all-rows")).toBeGreaterThan(all);
  await eventually(() => count("seen-rows")).toBeGreaterThan(seen);
  // Rows that leave must be subtracted again: a count that only grew would end far above the
  // number taken before the jump to the end.
  expect(Math.abs((await count("in-view")) - inView)).toBeLessThan(4);
});
