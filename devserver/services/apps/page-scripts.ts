/*
 * Bundles, in memory and anew on each call, the scripts that make a browser page behave as an app.
 * `findBridgeCalls` comes first: it checks the services' call tables and returns their file paths,
 * which `bundleApp` imports into a generated entry module.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { build } from "rolldown";
import { localSettings } from "../../../build/compile.ts";
import type { Marketplace } from "../../server/api.ts";
import { indexByName, servicesFolder } from "../../server/service.ts";
import type { AppName } from "./apps.ts";
import type { BridgeCalls } from "./page/bridge-calls.ts";

const fileOf = (service: string) => join(servicesFolder, service, "bridge-calls.ts");
const pageFile = (name: string) => join(servicesFolder, "apps", "page", `${name}.ts`);

/** The `bridge-calls.ts` of all services. Fails if two of them handle the same call. */
export async function findBridgeCalls({ services }: Marketplace) {
  const owners = [...services.keys()].filter((service) => existsSync(fileOf(service)));
  const claims = owners.map(async (service) => {
    // The server runs these modules too, just to read the names, so their top level must not need
    // a browser.
    const { bridgeCalls }: { bridgeCalls: BridgeCalls } = await import(pathToFileURL(fileOf(service)).href);
    // The bridge is part of the name, so `app` and `paymentApp` may each have a call of the same
    // name.
    return Object.entries(bridgeCalls).flatMap(([bridge, calls]) =>
      Object.entries(calls).map(([name, value]) => ({ service, name: `${name} (${bridge})`, value })),
    );
  });
  // Called for its check alone; the index is not kept.
  indexByName("bridge call", (await Promise.all(claims)).flat());
  return owners.map(fileOf);
}

/** The script that turns a browser into an app. */
export function bundleApp(app: AppName, bridgeCallFiles: string[], localPort?: number) {
  // Two files give `install([calls0, calls1])`. `startApp` runs before it, so the user agent is
  // set when the app's objects are installed.
  const entryCode = `
    import { startApp } from ${JSON.stringify(pageFile("start-app"))};
    import { install } from ${JSON.stringify(pageFile(app))};
    ${bridgeCallFiles.map((file, index) => `import { bridgeCalls as calls${index} } from ${JSON.stringify(file)};`).join("\n")}
    startApp("${app}");
    install([${bridgeCallFiles.map((_, index) => `calls${index}`)}]);`;
  return bundle(entryCode, localPort);
}

export const bundleHybridOperations = () =>
  bundle(`import ${JSON.stringify(pageFile("hybrid-operations"))};`);

async function bundle(entryCode: string, localPort?: number) {
  const entry = "\0entry";
  const { output } = await build({
    input: entry,
    platform: "browser",
    logLevel: "silent",
    plugins: [
      {
        name: "entry",
        // Null leaves other ids to the next resolver.
        resolveId: (id) => (id === entry ? id : null),
        load: (id) => (id === entry ? entryCode : null),
      },
      localPort ? localSettings(localPort) : undefined,
    ],
    write: false,
    output: { format: "iife" },
  });
  return output[0].code;
}
