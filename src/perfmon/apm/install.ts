import type { ApmCommand } from "../../platform/contracts/apm";
import { globalsByName } from "../../shared/runtime";
import { type Client, createClient } from "./client";
import { createCommands } from "./commands";

/** Puts the command function in the place of the page's stub, and runs what the stub has held. Once per page. */
export function install(): Client {
  const name = window._stlq_apm_namespace || "_apm";
  const stub = globalsByName[name] as (ApmCommand & { client?: Client }) | undefined;
  if (stub?.client) return stub.client;

  const client = createClient();
  const run = createCommands(client);
  globalsByName[name] = Object.assign(run, { client });
  for (const call of stub?.q ?? []) run(...Array.from(call));
  return client;
}
