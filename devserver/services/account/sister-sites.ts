// One sign-in holds on all sites. Cookies don't, so the way back leads over each of the others, which sets its own.
import { randomUUID } from "node:crypto";
import { paymentDomain } from "../../../src/shared/settings/payment.ts";
import { globalMallDomain, mallDomain, marketplaceDomain } from "../../../src/shared/settings/sites.ts";
import {
  type Marketplace,
  type Route,
  redirect,
  type ServiceRequest,
  siteOf,
  text,
} from "../../server/api.ts";
import { copySession } from "./sessions.ts";

export const sites = [marketplaceDomain, mallDomain, globalMallDomain, paymentDomain];
const path = "/hand-over";

/** A session's id must not stand in a URL; a ticket is good for one request. */
class Tickets extends Map<string, { sessionId: string; nextUrl: string }> {}

/** The URL that takes the visitor to `targetUrl` by way of the other sites. An empty `sessionId` signs out there. */
export function viaSisterSites(
  { url }: ServiceRequest,
  marketplace: Marketplace,
  sessionId: string,
  targetUrl: string,
) {
  const others = sites.filter((site) => site !== siteOf(url.host));
  return others.reduceRight((nextUrl, site) => {
    const ticket = randomUUID();
    marketplace.state(Tickets).set(ticket, { sessionId, nextUrl });
    // In the scheme of the page, which may be signing in through a frame.
    return marketplace.urlOf(`pass.${site}`, `${path}?ticket=${ticket}`).replace("http:", "");
  }, targetUrl);
}

export const handOverRoute: Route = {
  host: sites.map((site) => `pass.${site}`),
  path,
  handle(request, marketplace) {
    const { ticket = "" } = request.query;
    const step = marketplace.state(Tickets).get(ticket);
    if (!step) return text("This ticket is unknown, or has been used.", { status: 403 });
    marketplace.state(Tickets).delete(ticket);
    return redirect(step.nextUrl, copySession(request, marketplace, step.sessionId));
  },
};
