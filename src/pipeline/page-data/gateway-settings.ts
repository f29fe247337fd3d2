import { page } from "./page-globals";
import { markPageRequests } from "./request-marks";

/** Applies what the page sets for the gateway client, and has page-data requests marked. */
export function prepareGateway(settings: Record<string, any> = {}, api?: string) {
  const client = window.lib?.gatx;
  if (!client) return;
  client.middlewares?.push(markPageRequests(api));
  if (page.__systemPreviewEnv === "preview" || page.__systemPreviewEnv === "maintain") return;
  const isPreRelease = location.hostname.split(".").includes("wapa");
  for (const [key, value] of Object.entries(settings)) {
    const isSet = value || value === "";
    if (!isSet || (isPreRelease && key === "subDomain")) continue;
    // Some releases of the client take settings through a function.
    if (typeof client.config === "function") (client.config as Function)(key, value);
    else client.config[key] = value;
  }
}
