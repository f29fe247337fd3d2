// A visitor of a sister site comes by for the marketplace's token, and takes it to that site's own pass host.
import { randomBytes } from "node:crypto";
import {
  globalMallDomain,
  jumpHost,
  mallDomain,
  marketplaceDomain,
} from "../../../src/shared/settings/sites.ts";
import { type Route, redirect, type ServiceRequest, siteOf, text } from "../../server/api.ts";
import { redirectTo } from "../tradelyn/redirect-to.ts";

const sites = [marketplaceDomain, mallDomain, globalMallDomain];

/** The URL, if it is a web page of one of the group's sites. */
export function ownUrl(url = "") {
  const parsed = URL.parse(url);
  return parsed && /^https?:$/.test(parsed.protocol) && sites.includes(siteOf(parsed.host))
    ? parsed
    : undefined;
}

const unknownTarget = () => text("unknown target", { status: 400 });
const tokenOf = ({ cookies }: ServiceRequest) => cookies._vndq_token_ ?? randomBytes(7).toString("hex");

export const tokenJumpRoutes: Route[] = [
  {
    host: jumpHost,
    path: "/jump",
    handle({ query }, marketplace) {
      const target = ownUrl(query.target);
      if (!target) return unknownTarget();
      const path = `/add-token?target=${encodeURIComponent(target.href)}`;
      return redirectTo(marketplace, `pass.${siteOf(target.host)}`, path);
    },
  },
  {
    host: sites.map((site) => `pass.${site}`),
    path: "/add-token",
    handle(request, marketplace) {
      const target = ownUrl(request.query.target);
      const cookie = `_vndq_token_=${tokenOf(request)}; Domain=${marketplace.cookieDomain(request)}; Path=/`;
      return target ? redirect(target.href, { "set-cookie": cookie }) : unknownTarget();
    },
  },
];
