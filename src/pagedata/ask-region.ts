import type { GetRegion } from "../platform/contracts/region";
import { requireDefault } from "../platform/require-modules";
import { withTimeout } from "../shared/async/with-timeout";

const timeoutMs = 2500;

/** What the page's region chooser says. Requests can do without, so they don't wait long for its file. */
export function askRegion(options: Parameters<GetRegion>[0]) {
  const region = requireDefault<GetRegion>("@orvq/mui-country-location/index").then((ask) => ask(options));
  return withTimeout(region, timeoutMs, () => {
    throw new Error("region timeout");
  });
}
