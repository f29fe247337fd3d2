import type { UnknownRecord } from "../../../shared/objects";
import { markPageRequests } from "./request-marks";

/** Applies what the page sets for the gateway client, and has page-data requests marked. */
export function prepareGateway(settings: UnknownRecord = {}, api?: string) {
  const client = window.lib?.gatx;
  if (!client) return;
  client.middlewares?.push(markPageRequests(api));
  if (window.__systemPreviewEnv === "preview" || window.__systemPreviewEnv === "maintain") return;
  const isPreRelease = location.hostname.split(".").includes("wapa");
  const config: object = client.config;
  for (const [key, value] of Object.entries(settings)) {
    const isSet = value || value === "";
    if (!isSet || (isPreRelease && key === "subDomain")) continue;
    // Some releases of the client take settings through a function.
    if (typeof config === "function") config.call(client, key, value);
    else Object.assign(config, { [key]: value });
  }
}
