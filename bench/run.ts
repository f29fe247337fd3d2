// npm run bench: prints every measurement in `measurements/`; a new one is a new file there.
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { root } from "../build/paths.ts";
import { Marketplace } from "../devserver/marketplace.ts";
import { launchBrowser } from "../test/open-marketplace.ts";
import type { Measurement } from "./measurement.ts";
import { printTable } from "./table.ts";

const folder = join(root, "bench", "measurements");
const marketplace = await new Marketplace().start();
const browser = await launchBrowser(marketplace.port);

for (const file of readdirSync(folder).sort()) {
  const { measurement } = (await import(join(folder, file))) as { measurement: Measurement };
  console.log(`\n${measurement.title}\n`);
  printTable(await measurement.run({ marketplace, browser }));
  console.log(`\n${measurement.notes}\n`);
}

await browser.close();
await marketplace.stop();
