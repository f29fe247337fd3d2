/*
 * Opens the components page in a browser and checks what visitors see, and reads the built modules
 * and the collected records straight from the marketplace object that the tests share. Each
 * browser test takes a page of its own from `newPage`. What appears with a delay is polled, since
 * the page loads, renders and reports on its own schedule.
 */
import { expect, test } from "vitest";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();
const address = "http://www.vendaro.com/components";
const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 10_000 });

test("only one module brings the framework", async () => {
  const { modules } = await marketplace.content.manifest();
  const withFramework: string[] = [];
  for (const { id, file } of modules) {
    // React looks this method up by name, so the text outlives minification and marks a bundle
    // that holds React. A module with an error boundary of its own would match too.
    if ((await marketplace.content.file(file))?.includes("getDerivedStateFromError")) withFramework.push(id);
  }
  expect(withFramework).toEqual(["@orvq/vyxa-components/index"]);
});

test("floors have titles, and one that goes wrong costs itself only", async () => {
  const page = await newPage();
  await page.goto(address);
  await page.getByText("Fresh this morning").waitFor();
  expect(await page.locator("[id^=pcom-floor-title-]").count()).toBe(4);
  const picture = page.getByAltText("From the tea hills");
  expect(await picture.boundingBox()).toMatchObject({ width: 390, height: 156 });

  const floors = page.locator(".floors");
  const title = floors.getByText("Cooked today");
  await page.getByRole("button", { name: "Sell out" }).click();
  await title.waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Open again" }).click();
  await title.waitFor();
  await page.getByRole("button", { name: "Break the module" }).click();
  // The goods going is the sign that the failure has happened. Checked any sooner, the title and
  // the other goods would be visible in any case.
  await floors.getByText("Beef noodles").waitFor({ state: "detached" });
  expect(await title.isVisible()).toBe(true);
  expect(await floors.getByText("Navel oranges").isVisible()).toBe(true);
  expect(page.errors).toEqual([]);
});

test("links report what was seen and clicked", async () => {
  const page = await newPage();
  await page.goto(address);
  // The query is still percent-encoded, so `name%3DStrawberries%26` yields Strawberries: `\w+`
  // stops at the next percent sign.
  const records = (kind: string) =>
    marketplace.records.all
      .filter(({ path, query }) => path === "/shop.components.goods" && query.includes(`gmkey=${kind}`))
      .map(({ query }) => /name%3D(\w+)/.exec(query)?.[1]);
  await eventually(() => records("EXP")).toContain("Strawberries");

  // Waiting starts before the click, or a fast popup could be missed.
  const opened = page.waitForEvent("popup");
  await page.locator(".floors").getByText("Strawberries").click();
  expect((await opened).url()).toContain("goods=strawberry");
  await eventually(() => records("CLK")).toEqual(["Strawberries"]);
});

test("pictures come in the size of their place, a screen before they are seen", async () => {
  const page = await newPage({ deviceScaleFactor: 2 });
  await page.goto(address);
  const sizes = page.locator(".sizes figcaption");
  await expect
    .poll(() => sizes.allInnerTexts())
    .toEqual(["80rpx\ngets 110 px", "220rpx\ngets 230 px", "290rpx\ngets 360 px"]);
  const first = page.locator(".window img").first();
  expect(await first.getAttribute("src")).toContain("placeholder");
  // Puts the picture's top 1.5 screens below the window's: with a screen of 800 px, a picture at
  // 3000 scrolls to 1800 and lies 400 px below the lower edge.
  await first.evaluate((picture) => {
    window.scrollTo(0, picture.getBoundingClientRect().top + scrollY - 1.5 * innerHeight);
  });
  await eventually(() => first.getAttribute("src")).toContain("/goods/orange.jpg_110x10000Q75.jpg");
});

test("a long list counts its rows as they come and go, and grows at its end", async () => {
  const page = await newPage();
  await page.goto(address);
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
  // Rows left behind are taken off again: the number in view differs by 3 at most, though more
  // rows have been seen.
  expect(Math.abs((await count("in-view")) - inView)).toBeLessThan(4);
});
