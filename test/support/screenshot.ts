// Takes a screenshot of a page by its production URL, on a marketplace of its own.
import { parseArgs } from "node:util";
import { Marketplace } from "../../devserver/marketplace.ts";
import { createPage, devices, launchBrowser } from "./browser.ts";

const { positionals, values } = parseArgs({ allowPositionals: true, options: { full: { type: "boolean" } } });
const [url, path, device = "phone"] = positionals;
const isDevice = (name: string): name is keyof typeof devices => Object.hasOwn(devices, name);

if (!url || !path || !isDevice(device)) {
  const names = Object.keys(devices).join("|");
  console.error(`Usage: npx tsx test/support/screenshot.ts <url> <file> [${names}] [--full]`);
  process.exit(1);
}

const marketplace = await new Marketplace().start();
const [browser] = await Promise.all([launchBrowser(marketplace), marketplace.content.manifest()]);
try {
  const page = await createPage(browser, { device, deviceScaleFactor: device === "desktop" ? 1 : 2 });
  await page.goto(url);
  // A page that polls is never idle.
  await page.waitForLoadState("networkidle", { timeout: 10_000 }).catch(() => {});
  await page.screenshot({ path, fullPage: values.full });
  for (const error of page.errors) console.error(`Uncaught on the page: ${error}`);
} finally {
  await browser.close();
  await marketplace.stop();
}
