import { affiliateTraceHosts } from "../../../src/shared/settings/analytics.ts";
import type { Service } from "../../server/api.ts";

const host = Object.values(affiliateTraceHosts).flatMap((name) => [name, `pre-${name}`]);

/** The affiliate programme's collector. */
export const service: Service = {
  routes: [{ host, path: "/cpstrace.php", handle: (request, { records }) => records.collect(request) }],
};
