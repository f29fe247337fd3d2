import type { GetRegion } from "../platform/contracts/region";
import { requireDefault } from "../platform/require-modules";
import { withTimeout } from "../shared/async/with-timeout";

/** For what decides about the content of the first screen: as long as a page waits for its own code. */
export const contentTimeoutMs = 6000;

/** What the page's region chooser says. Without it, visitors from elsewhere get the mainland's content. */
export function askRegion(options: Parameters<GetRegion>[0]) {
  const region = requireDefault<GetRegion>("@orvq/mui-country-location/index").then((ask) => ask(options));
  return withTimeout(region, contentTimeoutMs, () => {
    throw new Error("region timeout");
  });
}
