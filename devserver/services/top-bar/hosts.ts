import { marketplaceDomain, marketplaceTestDomain } from "../../../src/shared/settings/sites.ts";
import { subdomains } from "../../../src/shared/settings/top-bar.ts";

/** The sites' hosts, in production and in the test environment. */
export const hostsOf = (...sites: (keyof typeof subdomains)[]) =>
  sites.flatMap((site) =>
    [marketplaceDomain, marketplaceTestDomain].map((domain) => `${subdomains[site]}.${domain}`),
  );
