import { existsSync, readdirSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { root } from "../../build/paths.ts";
import type { Marketplace } from "../marketplace.ts";
import type { ServiceRequest } from "./request.ts";
import type { ServiceResponse } from "./response.ts";

/** What `services/<subject>/service.ts` exports as `service`. The gateway adds `gatewayApis`. */
export interface Service {
  /** As a function, for routes that are known only at start. */
  routes?: Route[] | ((marketplace: Marketplace) => Route[] | Promise<Route[]>);
  /** Sees every request before any route does, and returns nothing to let it through. */
  edge?: Route["handle"];
}

export interface Route {
  /** A name from the settings, or a pattern: "login.m.*", "*.vendaro.com", "*". */
  host: string | readonly string[];
  /** "/cart", "/items/:id" or "/files/*". What ":id" and "*" match stands in `request.params`. */
  path: string;
  /** Default: every method. */
  method?: "GET" | "POST" | "PUT" | "DELETE" | "OPTIONS";
  /** Returns nothing to leave the request to a less specific route, and in the end to a 404. */
  handle(
    request: ServiceRequest,
    marketplace: Marketplace,
  ): ServiceResponse | undefined | Promise<ServiceResponse | undefined>;
}

export const servicesFolder = join(root, "devserver", "services");

/** Every folder of `services/` is a service; no list names them. */
export async function loadServices() {
  const folders = readdirSync(servicesFolder, { withFileTypes: true }).filter((entry) => entry.isDirectory());
  const services = folders.map(async ({ name }) => {
    const file = join(servicesFolder, name, "service.ts");
    const exports: { service?: Service } = existsSync(file) ? await import(pathToFileURL(file).href) : {};
    if (!exports.service) throw new Error(`services/${name} needs a service.ts that exports \`service\`.`);
    return [name, exports.service] as const;
  });
  return new Map(await Promise.all(services));
}

/** Joins the services' named things (APIs, bridge calls) into one table, and fails where a name comes twice. */
export function indexByName<Value>(kind: string, claims: { service: string; name: string; value: Value }[]) {
  const owners = new Map<string, string>();
  for (const { service, name } of claims) {
    const owner = owners.get(name);
    if (owner)
      throw new Error(`The ${kind} ${name} is claimed by services/${owner} and by services/${service}.`);
    owners.set(name, service);
  }
  return new Map(claims.map(({ name, value }) => [name, value]));
}
