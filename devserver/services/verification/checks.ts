import { randomBytes } from "node:crypto";
import type { Marketplace, ServiceRequest } from "../../server/api.ts";

/** What the edge asks of a visitor. */
export interface Demand {
  action: string;
  /** Further keys of `_config_`, and of `_custom_config_`. */
  config?: Record<string, unknown>;
  custom?: Record<string, unknown>;
}

declare module "../../server/faults.ts" {
  interface Fault {
    /**
     * Protects the URL: the edge serves this check in its place until the visitor has a pass. Beside the
     * gateway's refusal "robotCheck" it chooses that check.
     */
    verification?: Demand;
  }
}

/** One visitor's check, from the demand to the pass. */
export interface Check extends Demand {
  /** Its `x5secdata`. */
  id: string;
  token: string;
  /** The endpoints hang below it. */
  path: string;
  wrongDrags: number;
  /** The answer to the puzzle that was set last. */
  solution?: number;
  isIdentified?: boolean;
}

export const endpointFolder = "/_____qzd_____/";
const passLifetimeMs = 30 * 60_000;

const randomHex = () => randomBytes(16).toString("hex");

export class Checks {
  private open = new Map<unknown, Check>();
  private passes = new Set<unknown>();

  start({ action, config, custom }: Demand, path: string, wrongDrags = 0) {
    const check = { action, config, custom, path, wrongDrags, id: randomHex(), token: randomHex() };
    this.open.set(check.id, check);
    return check;
  }

  find = (id: unknown) => this.open.get(id);
  end = ({ id }: Check) => this.open.delete(id);
  isPass = (cookie: unknown) => this.passes.has(cookie);

  issuePass() {
    const pass = randomHex();
    this.passes.add(pass);
    return pass;
  }
}

export const hasPass = ({ cookies }: ServiceRequest, marketplace: Marketplace) =>
  marketplace.state(Checks).isPass(cookies.x5sec);

/** Ends a check. Returns the headers that carry its pass, to the browser and to the page. */
export function grantPass(check: Check, request: ServiceRequest, marketplace: Marketplace) {
  const checks = marketplace.state(Checks);
  checks.end(check);
  const cookie = [
    `x5sec=${checks.issuePass()}`,
    `Domain=${marketplace.cookieDomain(request)}`,
    "Path=/",
    `Expires=${new Date(Date.now() + passLifetimeMs).toUTCString()}`,
    ...(request.url.protocol === "https:" ? ["Secure", "SameSite=None"] : []),
  ].join("; ");
  return { "set-cookie": cookie, "snrq-x5sec": cookie };
}

/** Starts a check that has a page of its own, for a client that can't show one in place of its response. */
export function checkUrl(demand: Demand, path: string, { url }: ServiceRequest, marketplace: Marketplace) {
  const { id } = marketplace.state(Checks).start(demand, path);
  return `${url.origin}${path}${endpointFolder}punish?x5secdata=${id}`;
}
