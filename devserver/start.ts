// npm start: builds, then serves the marketplace on this machine. PORT and BIND_ADDRESS choose where it listens.
import { build } from "../build/build.ts";
import { messageOf } from "../build/error-message.ts";
import { Marketplace } from "./marketplace.ts";
import { recordLines } from "./server/record-lines.ts";

const defaultPort = 8000;
const { PORT, BIND_ADDRESS } = process.env;
const firstPort = Number(PORT ?? defaultPort);
const lastPort = PORT ? firstPort : firstPort + 20;

const isPortTaken = (error: unknown) =>
  error instanceof Error && "code" in error && error.code === "EADDRINUSE";

console.log("Building …");
// What is broken costs only the pages that use it, and they say so.
await build().catch((error) => console.error(`${messageOf(error)}\n\ndist/ stays as it was.`));

const marketplace = new Marketplace(true);
for (let port = firstPort; ; port++) {
  try {
    await marketplace.start(port, BIND_ADDRESS);
    break;
  } catch (error) {
    if (!isPortTaken(error)) throw error;
    if (port < lastPort) continue;
    console.error(`Port ${port} is taken. Choose another: PORT=9000 npm start`);
    process.exit(1);
  }
}

marketplace.records.on("record", (record) => console.log(recordLines(record).join("\n")));
console.log(`The marketplace is open: http://localhost:${marketplace.port}/`);

// Pages get files with local host names. Compile those now; a page's own request reports what is broken.
marketplace.content.manifest().catch(() => {});
