// npm run bench: prints every measurement in `measurements/`; a new one is a new file there.
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { root } from "../build/paths.ts";
import { Marketplace } from "../devserver/marketplace.ts";
import { launchBrowser } from "../test/support/browser.ts";
import type { Measurement } from "./measurement.ts";
import { printTable } from "./table.ts";

const folder = join(root, "bench", "measurements");
const marketplace = await new Marketplace().start();
marketplace.compressesLikeCdn = true;
const browser = await launchBrowser(marketplace, { full: true });

/**
 * Without an argument every measurement runs; with one, such as `npm run bench -- size`, just the
 * files whose names contain it.
 */
const [filter = ""] = process.argv.slice(2);
const files = readdirSync(folder).filter((file) => file.includes(filter));

// One after another, because the measurements share the marketplace and the browser: the next file
// is not even imported until the run before it has ended and printed its table.
for (const file of files.sort()) {
  const { measurement }: { measurement: Measurement } = await import(pathToFileURL(join(folder, file)).href);
  console.log(`\n${measurement.title}\n`);
  printTable(await measurement.run({ marketplace, browser }));
  console.log(`\n${measurement.notes}\n`);
}

await browser.close();
await marketplace.stop();
