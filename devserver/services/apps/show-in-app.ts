import type { ServiceRequest } from "../../server/api.ts";
import { type AppName, appOfUserAgent, isAppName } from "./apps.ts";

export const appScriptTag = (app: AppName) => `<script src="/-/container/${app}"></script>`;

/** If `?as=` or the user agent names an app, puts that app's objects before the document's first script. */
export function showInApp({ query, headers }: ServiceRequest, document: string) {
  const app = isAppName(query.as) ? query.as : appOfUserAgent(headers["user-agent"]);
  return app ? document.replace(/<script\b/, `${appScriptTag(app)}\n$&`) : document;
}
