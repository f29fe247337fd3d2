import { attempt } from "../../shared/guarded";
import { valueAt } from "../../shared/objects";
import { trackPointHost } from "../../shared/settings/cloud";
import { encodeText } from "../../shared/text-encoding";
import { defaultApiVersion, trackUrl } from "./track-request";

/** Sends one record of diagnostics at once, without a logger. */
export function trackPoint(project = "", point = "", p1 = "", p2 = "") {
  if (!project || !point) return;
  const isPre = valueAt(window, "$PAGE_CONFIG", "env") === "pre";
  const env = location.port ? "dev" : isPre ? "pre" : "prod";
  const query = Object.entries({ APIVersion: defaultApiVersion, project, env, point, p1, p2 })
    .map(([name, value]) => `${name}=${encodeText(value)}`)
    .join("&");
  attempt(() => {
    const request = new XMLHttpRequest();
    request.open("GET", `${trackUrl(trackPointHost, "default")}?${query}`);
    request.send();
  });
}
