import type { Step } from "../../../service/api";
import { globalScope } from "../../../shared/runtime";
import type { UnknownRecord } from "../../../shared/values/objects";

/** Applies what the page sets for the gateway client, and adds the middleware if there is one. */
export function prepareGateway(settings: UnknownRecord = {}, middleware?: Step) {
  const client = globalScope.lib?.gatx;
  if (!client) return;
  if (middleware) client.middlewares?.push(middleware);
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
