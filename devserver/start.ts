// npm start: builds everything, then serves the marketplace on this machine.
import { build } from "../build/build.ts";
import { Marketplace } from "./marketplace.ts";
import { recordLine } from "./record-line.ts";

await build();

const wanted = Number(process.env.PORT ?? 8000);
const marketplace = new Marketplace(true);
for (let port = wanted; ; port++) {
  try {
    await marketplace.start(port);
    break;
  } catch (error) {
    const taken = (error as NodeJS.ErrnoException).code === "EADDRINUSE";
    if (!taken || process.env.PORT || port > wanted + 20) {
      console.error(
        `\nPort ${port} can't be used (${(error as Error).message}). Choose another: PORT=9000 npm start\n`,
      );
      process.exit(1);
    }
  }
}

marketplace.records.on("record", (record) => console.log(recordLine(record)));

console.log(`
The marketplace is open: http://localhost:${marketplace.port}/

Reload a page to see a change in the sources. What the collectors receive is printed below.
Stop with Ctrl+C.
`);
