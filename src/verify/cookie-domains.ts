const maxLabels = 5;

const labelCount = (host: string) => Math.min(host.split(".").length, maxLabels);
const lastLabels = (host: string, count: number) => host.split(".").slice(-count).join(".");

/** The domains above a host, the widest first: c.d and b.c.d for a.b.c.d. */
function parentDomains(host: string) {
  const domains: string[] = [];
  for (let count = 2; count < labelCount(host); count++) domains.push(lastLabels(host, count));
  return domains;
}

const dottedParents = (host: string) => parentDomains(host).map((domain) => `.${domain}`);
const bareHost = (host: string) => (labelCount(host) <= 2 ? [host] : []);

/** Where the probe tries to set its cookie. */
export const probeCookieDomains = (host: string) => [...bareHost(host), ...parentDomains(host)];

/** Where the probe looks for a stale `x5secdata`. */
export const probeClearingDomains = (host: string) => [...bareHost(host), ...dottedParents(host)];

/** The verification page looks at the host itself too. */
export function pageClearingDomains(host: string) {
  const count = labelCount(host);
  const narrowest = count === 1 ? `.${host}` : lastLabels(host, count);
  return [...bareHost(host), `.${host}`, ...dottedParents(host), narrowest];
}

export const crossSiteAttributes = "Secure;SameSite=None";

/** "maxAge" is no attribute that browsers know; it is `expires` that counts. */
export function cookieLine(pair: string, domain: string, maxAgeSeconds: number, lifetimeMs: number) {
  const expires = new Date(Date.now() + lifetimeMs).toUTCString();
  return `${pair};maxAge=${maxAgeSeconds};expires=${expires};path=/;domain=${domain};`;
}

/** Expires the `x5secdata` cookies of earlier checks. */
export function clearX5SecData(domains: string[]) {
  if (!document.cookie.includes("x5secdata")) return;
  for (const domain of domains) {
    const line = cookieLine("x5secdata=", domain, -100, -100);
    document.cookie = line;
    document.cookie = line + crossSiteAttributes;
  }
}
