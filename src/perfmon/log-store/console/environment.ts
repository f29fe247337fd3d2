/*
 * Derives the deployment stage, the site, the sales channel and the FECS host from the page's
 * address, the configuration and cookies. The stage is settled first by `detectEnv`; the channel
 * and the host are worked out independently of it. The address is a parameter, so any URL can
 * stand in for the current page.
 */
import { globalsByName } from "../../../shared/runtime";
import { cloudDomesticName, cloudInternationalName } from "../../../shared/settings/cloud";
import { portSuffix, secureScheme, topLevelDomain } from "../../../shared/settings/url-parts";
import { asString, valueAt } from "../../../shared/values/objects";
import type { ConsoleConfig } from "./config";
import { getConsoleCookie } from "./cookies";

type PageLocation = Pick<Location, "hostname" | "port" | "protocol">;

const localHosts = ["localhost", "0.0.0.0", "127.0.0.1", "127.1"];
/**
 * A site that is not listed serves as its own channel, so "JP" stays "JP" when the console names
 * none.
 */
const channelsBySite: Record<string, string> = { INTL: "SIN", CN: "OFFICIAL" };
const testDomain = ".test";

function detectEnv({ ONE, ENV }: ConsoleConfig, { hostname, port, protocol }: PageLocation = location) {
  // The order of the checks decides: a port or a local name outranks everything, and "daily" is
  // tested before "pre".
  if (port || localHosts.includes(hostname)) return "dev";
  if ((ONE && ENV === "daily") || hostname.endsWith(testDomain) || /daily-|-daily/i.test(hostname))
    return "daily";
  return (ONE && ENV === "pre") || /pre-|-pre/i.test(hostname) || protocol === "http:" ? "pre" : "prod";
}

/** Where the page is deployed, and through which site and sales channel its visitor came. */
export function readEnvironment(config: ConsoleConfig, page: PageLocation = location) {
  const ENV = detectEnv(config, page);
  const SITE = getConsoleCookie("nimbrel_site") || "CN";
  // Older consoles keep their channel in a different global, and an empty result lets the site
  // decide.
  const ownChannel = config.ONE
    ? config.CHANNEL
    : asString(valueAt(globalsByName.NIMBREL_KRIX_CONSOLE_CONFIG, "channel"));

  const tld = page.hostname.endsWith(testDomain) ? testDomain : topLevelDomain;
  const isBelow = (name: string) => `.${page.hostname}`.endsWith(`.${name}${tld}`);
  const isService = page.hostname.includes("4service");
  const brand = isBelow(cloudInternationalName) ? cloudInternationalName : cloudDomesticName;
  const FECS_HOST = `${isService ? "fecs4service" : "fecs"}.console.${brand}${tld}${portSuffix}`;
  return {
    ENV,
    ENV_IS_DEV: ENV === "dev",
    ENV_IS_DAILY: ENV === "daily",
    ENV_IS_PRE: ENV === "pre",
    ENV_IS_PROD: ENV === "prod",
    APP_ID: config.APP_ID,
    DOMAIN_IS_4SERVICE: isService,
    DOMAIN_IS_CONSOLE: isBelow(`console.${cloudDomesticName}`),
    SITE,
    CHANNEL: ownChannel || channelsBySite[SITE] || SITE,
    FECS_HOST,
    FECS_URL_BASE: `${secureScheme}//${FECS_HOST}`,
  } as const;
}
