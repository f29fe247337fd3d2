import { affiliateTraceHosts, unionScriptPath } from "../../../src/shared/settings/analytics.ts";
import { assetsHost, dailyAssetsHost } from "../../../src/shared/settings/cdn.ts";
import { type Route, type Service, script } from "../../server/api.ts";

const host = Object.values(affiliateTraceHosts).flatMap((name) => [name, `pre-${name}`]);

/** The programme's tracking script. This fake reports the visit, with the host that it came from itself. */
const unionScript = (from: string) =>
  `navigator.sendBeacon("//${affiliateTraceHosts.marketplace}/visit", new URLSearchParams({ url: location.href, from: "${from}" }))`;

/** The affiliate programme's collector and script. */
export const service: Service = {
  routes: [
    ...["/cpstrace.php", "/visit"].map(
      (path): Route => ({ host, path, handle: (request, { records }) => records.collect(request) }),
    ),
    ...[assetsHost, dailyAssetsHost].map((host) => ({
      host,
      path: unionScriptPath,
      handle: () => script(unionScript(host)),
    })),
  ],
};
