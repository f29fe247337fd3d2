// Browsers resolve every name below "localhost" to their own machine, so a page on
// http://www.vendaro.localhost:8000 stands in for www.vendaro.com, domain cookies included. Below another top-level
// domain, www.example.de is www.example--de.localhost.
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { root } from "./paths.ts";

/**
 * A host that a setting names, and that isn't below ".com". File names and position codes look much the same, so only
 * these endings count.
 */
const otherHosts =
  /["'`/](?:[a-z0-9-]+\.)*?([a-z0-9-]+\.(?:(?:com?|net|org)\.)?(?:(?!js|ts)[a-z]{2}|net|org|info|biz|app|dev|shop|store|online|site|cloud|tech))(?=["'`/:])/g;

const otherDomains = (settings: string) => [
  ...new Set([...settings.matchAll(otherHosts)].map(([, domain = ""]) => domain)),
];

const settingsFolder = join(root, "src/shared/settings");
const domainsOfSettings = otherDomains(
  readdirSync(settingsFolder)
    .map((file) => (file.endsWith(".ts") ? readFileSync(join(settingsFolder, file), "utf8") : ""))
    .join("\n"),
);

/**
 * The same text with the names of the deployment's hosts turned into names on this machine: those below ".com", and
 * the other domains of the settings. A bare domain gets no port: it is compared with host names and cookie domains,
 * never requested. URLs get the scheme http, since no browser trusts the dev server's certificate.
 */
export function toLocalHosts(text: string, port: number, domains = domainsOfSettings) {
  const otherNames = domains.map((domain) => `|${domain.replaceAll(".", "\\.")}`).join("");
  const hosts = new RegExp(
    `\\b((?:[a-z0-9-]+\\.)*)([a-z0-9-]+\\.com${otherNames})\\b(?!\\.[a-z]{2}\\b)`,
    "g",
  );
  return text
    .replace(hosts, (_, subdomains: string, domain: string) => {
      const [name, ...ending] = domain.replace(/\.com$/, "").split(".");
      const localName = ending.length ? `${name}--${ending.join("-")}` : name;
      return `${subdomains}${localName}.localhost${subdomains && `:${port}`}`;
    })
    .replace(/\bhttps:(?=\/\/[a-z0-9.-]+\.localhost\b)/g, "http:");
}

/** The settings module for pages on this machine: local hosts, and local values for the parts of composed URLs. */
export function toLocalSettings(code: string, port: number) {
  return toLocalHosts(code, port, otherDomains(code))
    .replace('secureScheme: string = "https:"', 'secureScheme: string = "http:"')
    .replace('portSuffix: string = ""', `portSuffix: string = ":${port}"`)
    .replace(/topLevelDomain: string = "[^"]*"/, 'topLevelDomain: string = ".localhost"');
}

/** The deployment's name of a host that was asked for by its local name. */
export const fromLocalHost = (host: string) =>
  host
    .replace(/:\d+$/, "")
    // "xn--" begins a name in another script.
    .replace(/(?:(?<!\bxn)--([a-z-]+))?\.localhost$/, (_, ending = "com") => `.${ending.replace("-", ".")}`);
