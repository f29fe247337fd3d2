import { sendImage } from "../../shared/network/beacon";
import { cleanRecord } from "../../shared/reporting/credential-removal";
import { trackPointHost } from "../../shared/settings/cloud";
import { joinPairs } from "../../shared/urls/query";
import { valueAt } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { defaultApiVersion, trackUrl } from "./track-request";

/** Where a page of the marketing site is deployed. The console has a rule of its own. */
export function siteEnv() {
  if (location.port) return "dev";
  return valueAt(window, "$PAGE_CONFIG", "env") === "pre" ? "pre" : "prod";
}

/** Sends one record of diagnostics at once, without a logger. */
export function trackPoint(project = "", point = "", p1 = "", p2 = "") {
  if (!project || !point) return;
  const env = siteEnv();
  const fields = cleanRecord({ APIVersion: defaultApiVersion, project, env, point, p1, p2 });
  sendImage(`${trackUrl(trackPointHost, "default")}?${joinPairs(fields, encodeText)}`);
}
