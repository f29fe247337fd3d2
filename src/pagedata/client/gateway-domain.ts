/*
 * Works out prefix, main domain and subdomain for the gateway client and writes them into its
 * configuration. It does nothing, and doesn't load the client, unless the page is a preview or
 * sets one of these values outside the app.
 */
import { requireModule } from "../../platform/require-modules";
import type { GatewayConfig } from "../../service/api";
import { globalScope } from "../../shared/runtime";
import { intranetDomain, mallDomain } from "../../shared/settings/sites";
import { isTrue } from "../../shared/values/flags";
import { fedataConfig } from "../page-config";
import type { ClientBuild } from "./builds";
import { moduleFamily } from "./module-families";

type Gateway = { config: GatewayConfig | ((key: string, value: string) => void) };

/** Points the page's gateway client at the gateway that the page, or its preview in a page builder, asks for. */
export async function configureGatewayDomain(build: ClientBuild, previewEnv?: string) {
  const { prefix, mainDomain, subDomain } = fedataConfig().gatx ?? {};
  const isPreview = previewEnv === "preview" || previewEnv === "maintain";
  // An empty subdomain counts as a setting, unlike an empty prefix or main domain. A preview gets
  // through even in the app.
  const isConfigured = !isTrue(globalScope.__inApp) && (prefix || mainDomain || subDomain !== undefined);
  if (!isPreview && !isConfigured) return;

  const settings = {
    prefix: prefix || "h5api",
    mainDomain: isPreview ? previewDomain(build) : mainDomain || ownDomain(),
    subDomain,
  };
  const { config } = await requireModule<Gateway>(moduleFamily().gateway);
  for (const [key, value] of Object.entries(settings)) {
    // Undefined values are skipped so that they don't overwrite the client's own.
    if (value === undefined) continue;
    // The configuration may be a setter function or a plain object, depending on the client.
    if (typeof config === "function") config(key, value);
    else Object.assign(config, { [key]: value });
  }
}

const previewDomain = ({ publicPreviewPlatforms }: ClientBuild) =>
  publicPreviewPlatforms.includes(globalScope.__pageCreatePlatform ?? "") ? mallDomain : intranetDomain;

/**
 * The added dots make whole labels match: for a domain "b.c", the hosts "b.c" and "a.b.c" fit, but
 * "ab.c" doesn't. Undefined if neither domain fits.
 */
const ownDomain = () =>
  [mallDomain, intranetDomain].find((domain) => `.${location.hostname}`.endsWith(`.${domain}`));
