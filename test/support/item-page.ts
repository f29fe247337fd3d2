// What the tests of the item page share.
import type { Page } from "playwright";
import type { Marketplace } from "../../devserver/marketplace.ts";
import { Sessions } from "../../devserver/services/account/sessions.ts";
import { sampleItems } from "../../pages/item-detail/server.ts";
import type { PageOptions } from "./browser.ts";
import type { openMarketplace } from "./open-marketplace.ts";
import type { Steps } from "./webkit-page.ts";

export const items = {
  oranges: sampleItems["Two properties, one pair sold out"],
  strawberries: sampleItems["No SKUs, with a coupon"],
  tea: sampleItems["Services and instalments"],
  bundle: sampleItems["A bundle"],
  cake: sampleItems["Not deliverable here"],
  crabs: sampleItems["Off the shelf"],
  fish: sampleItems["Saved addresses"],
  milk: sampleItems["Supermarket, with a store chooser"],
  coffee: sampleItems["A marketplace seller"],
};

export const itemUrl = (itemId: string, query = "") =>
  `https://detail.lumeria.com/item.htm?id=${itemId}${query}`;

export const nick = "买家";

export async function signIn(page: Page, marketplace: Marketplace) {
  marketplace.state(Sessions).set("buyer", { nick });
  const cookies = [".lumeria.com", ".vendaro.com"].map((domain) => ({
    name: "_session_",
    value: "buyer",
    domain,
    path: "/",
  }));
  await page.context().addCookies(cookies);
}

/** Returns the function that opens a page on a phone whose owner is signed in. */
export const signedInPhone = ({ marketplace, newPage }: ReturnType<typeof openMarketplace>) =>
  async function open(url: string, options?: PageOptions) {
    const page = await newPage({ device: "android", reducedMotion: "reduce", ...options });
    await signIn(page, marketplace);
    await page.goto(url, { waitUntil: "domcontentloaded" });
    return page;
  };

interface WithButtons<Button> {
  getByRole(role: "button", options: { name: RegExp }): { last(): Button };
}

/** The topmost visible button whose name starts so. */
export const buttonOf = <Button>(page: WithButtons<Button>, name: string) =>
  page.getByRole("button", { name: new RegExp(`^${name}`) }).last();

export async function tap(page: Steps, ...names: string[]) {
  for (const name of names) await buttonOf(page, name).click();
}

/** What an element shows, on one line. */
export const textOf = async (page: Steps, selector: string) =>
  (await page.locator(selector).innerText()).replace(/\s+/g, " ").trim();

/** Reloads once closed panels have left the history: a step back that is still under way would call the reload off. */
export async function reload(page: Page) {
  await page.waitForFunction("!history.state?.covers");
  await page.reload();
}
