// Browsers resolve every name below "localhost" to their own machine, so a page on
// http://www.vendaro.localhost:8000 stands in for www.vendaro.com, domain cookies included.

const hostNames = /\b((?:[a-z0-9-]+\.)+)com\b/g;
const schemesBeforeHosts = /\bhttps:(?=\/\/(?:[a-z0-9-]+\.)+com\b)/g;

/**
 * The same text with the names of the deployment's hosts turned into names on this machine.
 * A bare domain gets no port: it is compared with host names and cookie domains, never requested.
 * URLs get the scheme http, since no browser trusts the dev server's certificate.
 */
export function toLocalHosts(text: string, port: number) {
  return text
    .replace(schemesBeforeHosts, "http:")
    .replace(hostNames, (_, labels: string) =>
      labels.indexOf(".") < labels.length - 1 ? `${labels}localhost:${port}` : `${labels}localhost`,
    );
}

/** The settings module for pages on this machine: local hosts, and local values for the parts of composed URLs. */
export function toLocalSettings(code: string, port: number) {
  // The one outside host that isn't below ".com", and that pages request all the same.
  return toLocalHosts(code.replace("connect.facebook.net", "connect.facebook.com"), port)
    .replace('secureScheme: string = "https:"', 'secureScheme: string = "http:"')
    .replace('portSuffix: string = ""', `portSuffix: string = ":${port}"`)
    .replace('topLevelDomain: string = ".com"', 'topLevelDomain: string = ".localhost"');
}

/** The deployment's name of a host that was asked for by its local name. */
export function fromLocalHost(host: string) {
  return host.replace(/:\d+$/, "").replace(/\.localhost$/, ".com");
}
