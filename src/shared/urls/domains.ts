import { ownDomains } from "../settings/own-domains";

/** True for the domain itself and for every host below it. */
export const isWithinDomain = (hostname: string, domain: string) => `.${hostname}`.endsWith(`.${domain}`);

/** One of the group's hosts. */
export const isOwnHost = (hostname: string) => ownDomains.some((domain) => isWithinDomain(hostname, domain));
